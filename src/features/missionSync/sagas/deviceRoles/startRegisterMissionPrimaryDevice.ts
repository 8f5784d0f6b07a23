import { call, put, select } from 'typed-redux-saga';
import { getDeviceName, getDeviceUniqueId } from '@/features/device/selectors';
import { forceTakeoverMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { nowToTheSecond, toTheSecond } from '@/features/missions/rules/instants';
import { DeviceRole, type LocalPrimaryDeviceInfo, type MissionId } from '@/features/missions/types';
import { registeringMissionPrimaryDevice } from './registeringMissionPrimaryDevice';
import { registeringOfflineMissionPrimaryDevice } from './registeringOfflineMissionPrimaryDevice';

/**
 * Makes this device the one that flies the mission. One that the server does not know yet is claimed here alone.
 * With `countsAtOnce` the claim stands on the device while the server's reply is awaited; one that `waits` is sent by the
 * next merge.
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
    // Who begins a mission unseen does not mean to take it from anybody.
    startTime: waits && !takesOver ? toTheSecond(0) : nowToTheSecond(),
    endTime: null,
    status: 'REQUIRE_UPDATE',
  };
  if (countsAtOnce || !isServerId(missionId)) yield* call(registeringOfflineMissionPrimaryDevice, missionId, unsent);
  if (waits || !isServerId(missionId)) return;
  const { isDenied } = yield* call(registeringMissionPrimaryDevice, missionId, claim, unsent);
  // Left standing, the claim would let this device fly, and the next merge would take the role unasked.
  if (countsAtOnce && isDenied) yield* put(forceTakeoverMissionPrimaryDevice(missionId));
}
