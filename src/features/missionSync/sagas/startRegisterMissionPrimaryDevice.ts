import { call, select } from 'typed-redux-saga';
import { getDeviceName, getDeviceUniqueId } from '../../device/selectors';
import { isServerId } from '../../missions/rules/ids';
import { nowToTheSecond } from '../../missions/rules/instants';
import { DeviceRole, type LocalPrimaryDeviceInfo, type MissionId } from '../../missions/types';
import { registeringMissionPrimaryDevice } from './registeringMissionPrimaryDevice';
import { registeringOfflineMissionPrimaryDevice } from './registeringOfflineMissionPrimaryDevice';

/** Makes this device the one that flies the mission. One that the server does not know yet is claimed here alone. */
export function* startRegisterMissionPrimaryDevice(missionId: MissionId) {
  const claim = {
    deviceIdentifier: (yield* select(getDeviceUniqueId)) ?? '',
    deviceName: (yield* select(getDeviceName)) ?? '',
    role: DeviceRole.PRIMARY_MISSION_DEVICE,
  };
  const unsent: LocalPrimaryDeviceInfo = {
    ...claim,
    startTime: nowToTheSecond(),
    endTime: null,
    status: 'REQUIRE_UPDATE',
  };
  if (isServerId(missionId)) yield* call(registeringMissionPrimaryDevice, missionId, claim, unsent);
  else yield* call(registeringOfflineMissionPrimaryDevice, missionId, unsent);
}
