import { put } from 'typed-redux-saga';
import { updatePrimaryMissionDevice } from '../../missions/actions/sync';
import type { LocalPrimaryDeviceInfo, MissionId } from '../../missions/types';

export function* registeringOfflineMissionPrimaryDevice(missionId: MissionId, claim: LocalPrimaryDeviceInfo) {
  yield* put(updatePrimaryMissionDevice(missionId, claim));
}
