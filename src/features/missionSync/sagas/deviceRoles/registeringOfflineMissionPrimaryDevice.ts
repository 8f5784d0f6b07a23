import { put } from 'typed-redux-saga';
import { updatePrimaryMissionDevice } from '@/features/missions/actions/sync';
import type { LocalPrimaryDeviceInfo, MissionId } from '@/features/missions/types';

export function* registeringOfflineMissionPrimaryDevice(missionId: MissionId, claim: LocalPrimaryDeviceInfo) {
  yield* put(updatePrimaryMissionDevice(missionId, claim));
}
