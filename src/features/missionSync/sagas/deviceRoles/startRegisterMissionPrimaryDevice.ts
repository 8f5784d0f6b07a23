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
    // It yields to every claim that is later. The device's own clock may be minutes off, and who opens or begins a mission
    // unseen does not mean to take it from anybody.
    startTime: getLastClaimTime(waits && !takesOver ? undefined : yield* select(getMissionById, missionId)),
    endTime: null,
    status: 'REQUIRE_UPDATE',
  };
  if (countsAtOnce || !isServerId(missionId)) yield* call(registeringOfflineMissionPrimaryDevice, missionId, unsent);
  if (waits || !isServerId(missionId)) return;
  const { isDenied } = yield* call(registeringMissionPrimaryDevice, missionId, claim, unsent);
  // Left standing, the claim would let this device fly, and the next merge would take the role unasked.
  if (countsAtOnce && isDenied) yield* put(forceTakeoverMissionPrimaryDevice(missionId));
}
