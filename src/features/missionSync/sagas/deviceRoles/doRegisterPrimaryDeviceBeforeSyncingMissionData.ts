import { call, select } from 'typed-redux-saga';
import type { activateMission } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { hasWaitingClaim } from '@/features/missions/rules/primaryDevice';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { doDataSyncingInMissionSteps } from '../runs/doDataSyncingInMissionSteps';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

/**
 * Claims the mission if necessary, and posts it. A claim that already waits is left to the post, which first finds out
 * whether another device has claimed the mission since.
 */
export function* doRegisterPrimaryDeviceBeforeSyncingMissionData(
  action: Pick<ReturnType<typeof activateMission>, 'payload'>,
) {
  const { missionId, registerPrimaryDevice } = action.payload;
  const result = yield* select(getMissionResultById, missionId);
  if (registerPrimaryDevice && isServerId(missionId) && result && !hasWaitingClaim(result))
    yield* call(startRegisterMissionPrimaryDevice, missionId, { countsAtOnce: true });
  yield* call(doDataSyncingInMissionSteps, action);
}
