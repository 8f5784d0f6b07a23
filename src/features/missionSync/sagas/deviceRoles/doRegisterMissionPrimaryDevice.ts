import { call, select } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { doDataSyncingInMissionSteps } from '../runs/doDataSyncingInMissionSteps';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

/**
 * The mission's screen does not wait for the reply: without a claim it would ask for a takeover from nobody. What the device
 * could not send while another had the role goes out then.
 */
export function* doRegisterMissionPrimaryDevice({ payload }: ReturnType<typeof registerMissionPrimaryDevice>) {
  const { missionId, waits, takesOver } = payload;
  yield* call(startRegisterMissionPrimaryDevice, missionId, { countsAtOnce: true, waits, takesOver });
  const result = yield* select(getMissionResultById, missionId);
  if ((takesOver || !waits) && result?.dirty) yield* call(doDataSyncingInMissionSteps, { payload: { missionId } });
}
