import { call, put, select } from 'typed-redux-saga';
import { getDeviceName, getDeviceUniqueId } from '@/features/device/selectors';
import { forceTakeoverMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getLastClaimTime } from '@/features/missions/rules/primaryDevice';
import { getMissionById } from '@/features/missions/selectors/list';
import { DeviceRole, type LocalPrimaryDeviceInfo, type MissionId } from '@/features/missions/types';
import { registeringMissionPrimaryDevice } from './registeringMissionPrimaryDevice';
import { registeringOfflineMissionPrimaryDevice } from './registeringOfflineMissionPrimaryDevice';

/**
 * Claims the mission's primary role for this device. If the server does not know the mission yet, the claim is only
 * stored here. With `countsAtOnce` it is stored before the server has replied. With `waits` the next merge sends it.
 */
export function* startRegisterMissionPrimaryDevice(
  missionId: MissionId,
  { countsAtOnce = false, waits = false, takesOver = false } = {},
) {
  const claim = {
    deviceIdentifier: (yield* select(getDeviceUniqueId)) ?? '',
    deviceName: (yield* select(getDeviceName)) ?? '',
    role: DeviceRole.PRIMARY_MISSION_DEVICE,
  };
  const unsent: LocalPrimaryDeviceInfo = {
    ...claim,
    // The claim has to give way to every later one. So it takes the time of the last known claim: this device's clock
    // may be minutes off. Without a fetch it takes the earliest time, so that it gives way to any other.
    startTime: getLastClaimTime(waits && !takesOver ? undefined : yield* select(getMissionById, missionId)),
    endTime: null,
    status: 'REQUIRE_UPDATE',
  };
  if (countsAtOnce || !isServerId(missionId)) yield* call(registeringOfflineMissionPrimaryDevice, missionId, unsent);
  if (waits || !isServerId(missionId)) return;
  const { isDenied } = yield* call(registeringMissionPrimaryDevice, missionId, claim, unsent);
  // With the denied claim this device could fly on, and the next merge would take the role without asking.
  if (countsAtOnce && isDenied) yield* put(forceTakeoverMissionPrimaryDevice(missionId));
}
