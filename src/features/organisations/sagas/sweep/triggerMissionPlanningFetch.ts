import { put } from 'typed-redux-saga';
import type { updateOrganisations } from '@/features/missions/actions/list';
import { fetchMissionPlanningDetails } from '@/features/planMission/actions/organisation';

export function* triggerMissionPlanningFetch({ payload }: ReturnType<typeof updateOrganisations>) {
  yield* put(fetchMissionPlanningDetails(payload.manual));
}
