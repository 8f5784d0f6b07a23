import { call, delay, race, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { updateMissionPlanningLocation } from '@/api/missionPlanning';
import { CustomErrorName } from '@/core/constants/errorNames';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { AerowyndError } from '@/core/errors';
import { getMissionById } from '@/features/missions/selectors/list';
import { sendMissionUpdate } from '@/features/notams/sagas/sendMissionUpdate';
import { setupDraftMissionUpdateCommand } from '@/features/planMission/rules/commands';
import type { Plan } from '@/features/planMission/rules/storedPlan';
import { getSurroundings } from '@/features/planMission/sagas/opening/openPlans';
import type { DraftMissionUpdateCommand } from '@/features/planMission/types';
import { callServer } from '@/store/sagas/callServer';

/**
 * Sends the plan of a mission that the server knows: its details, and its location if that has changed. If `details`
 * are given, they replace those of the plan.
 */
export function* sendPlan(
  missionId: number,
  plan: Plan,
  details?: DraftMissionUpdateCommand['updatingMissionCommand'],
) {
  const { updatingMissionCommand, updatingLocation } = setupDraftMissionUpdateCommand(
    plan,
    yield* select(getSurroundings, missionId),
    yield* select(getMissionById, missionId),
  );
  const headers = yield* call(getRequestHeaders);
  const { mission } = yield* race({
    mission: call(sendMissionUpdate, missionId, details ?? updatingMissionCommand, headers),
    late: delay(API_REQUEST_TIMEOUT),
  });
  if (!mission) throw new AerowyndError(CustomErrorName.TIMEOUT);
  if (!plan.newMissionLocation.dirty) return mission;
  return yield* callServer(() => updateMissionPlanningLocation(missionId, updatingLocation, headers));
}
