import { call, select } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { doDataSyncingInMissionSteps } from '../runs/doDataSyncingInMissionSteps';
import { startRegisterMissionPrimaryDevice } from './startRegisterMissionPrimaryDevice';

/**
 * Claims the mission for this device. The claim counts at once, or the mission's screen would ask for a takeover. Work
 * that waited while another device had the role is sent afterwards.
 */
export function* doRegisterMissionPrimaryDevice({ payload }: ReturnType<typeof registerMissionPrimaryDevice>) {
  const { missionId, waits, takesOver } = payload;
  yield* call(startRegisterMissionPrimaryDevice, missionId, { countsAtOnce: true, waits, takesOver });
  const result = yield* select(getMissionResultById, missionId);
  if ((takesOver || !waits) && result?.dirty) yield* call(doDataSyncingInMissionSteps, { payload: { missionId } });
}
