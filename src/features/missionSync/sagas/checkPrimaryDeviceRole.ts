import { call, select } from 'typed-redux-saga';
import { AerowyndError } from '../../../core/errors';
import { logException } from '../../../core/logging';
import { getDeviceUniqueId } from '../../device/selectors';
import { DeviceRole } from '../../missions/types';
import type { PrimaryDeviceRole } from '../types';
import { fetchMissionById } from './fetchMissionById';

/** Asks the server who flies the mission. */
export function* checkPrimaryDeviceRole(missionId: number) {
  try {
    const { devices } = yield* call(fetchMissionById, missionId);
    const primary = devices?.find(
      ({ endTime, role }) => endTime === null && role === DeviceRole.PRIMARY_MISSION_DEVICE,
    );
    const deviceIdentifier = yield* select(getDeviceUniqueId);
    // Shortly after the start this device does not know itself: it must not take itself for another.
    if (!deviceIdentifier) throw new AerowyndError('The device has no id yet');
    const role: PrimaryDeviceRole = primary?.deviceIdentifier === deviceIdentifier ? 'PRIMARY' : 'NOT_PRIMARY';
    return primary ? role : 'NO_PRIMARY';
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:checkPrimaryDeviceRole');
    throw failure;
  }
}
