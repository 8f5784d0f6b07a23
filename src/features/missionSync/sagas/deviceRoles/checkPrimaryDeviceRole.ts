import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { getDeviceUniqueId } from '@/features/device/selectors';
import { findPrimaryDevice } from '@/features/missions/rules/primaryDevice';
import type { DisplayableMission } from '@/features/missions/types';
import type { PrimaryDeviceRole } from '../../types';
import { fetchMissionById } from '../merge/fetchMissionById';

/** Finds out which device has the mission's primary role, from the copy just `fetched` or else from the server. */
export function* checkPrimaryDeviceRole(
  missionId: number,
  fetched?: DisplayableMission,
): SagaGenerator<PrimaryDeviceRole> {
  try {
    const primary = findPrimaryDevice(fetched ?? (yield* call(fetchMissionById, missionId)));
    if (!primary) return 'NO_PRIMARY';
    const deviceIdentifier = yield* select(getDeviceUniqueId);
    // Right after the start, this device's id may be missing, and the device would take itself for another one.
    if (!deviceIdentifier) throw new AerowyndError('The device has no id yet');
    return primary.deviceIdentifier === deviceIdentifier ? 'PRIMARY' : 'NOT_PRIMARY';
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:checkPrimaryDeviceRole');
    throw failure;
  }
}
