import { call } from 'typed-redux-saga';
import type { activateMission } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { doDataSyncingInMissionSteps } from '../runs/doDataSyncingInMissionSteps';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

/** The post that follows asks who flies the mission. */
export function* doRegisterPrimaryDeviceBeforeSyncingMissionData(
  action: Pick<ReturnType<typeof activateMission>, 'payload'>,
) {
  const { missionId, registerPrimaryDevice } = action.payload;
  if (registerPrimaryDevice && isServerId(missionId))
    yield* call(startRegisterMissionPrimaryDevice, missionId, { countsAtOnce: true });
  yield* call(doDataSyncingInMissionSteps, action);
}
