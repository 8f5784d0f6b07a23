import { call } from 'typed-redux-saga';
import type { fetchMissionPlanningDetailsForOrg } from '@/features/planMission/actions/organisation';
import { refreshOrganisation } from '../current/refreshOrganisation';

export function* doFetchMissionPlanningDetailsForOrgAction({
  payload,
}: ReturnType<typeof fetchMissionPlanningDetailsForOrg>) {
  yield* call(refreshOrganisation, payload.orgId);
}
