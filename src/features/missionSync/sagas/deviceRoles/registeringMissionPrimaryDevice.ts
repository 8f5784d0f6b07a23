import { call, put, type SagaGenerator, select } from 'typed-redux-saga';
import { changeDeviceRole } from '@/api/missions';
import { AerowyndError, Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { updateSingleMission } from '@/features/missions/actions/list';
import { updatePrimaryMissionDevice } from '@/features/missions/actions/sync';
import { laterRecord } from '@/features/missions/rules/merge/changes';
import { isHeldElsewhere } from '@/features/missions/rules/primaryDevice';
import { getMissionById } from '@/features/missions/selectors/list';
import type { LocalPrimaryDeviceInfo } from '@/features/missions/types';
import { callPlatform } from '@/store/sagas/callPlatform';
import { handleErrorCode } from '@/store/sagas/handleErrorCode';
import type { DeviceRoleClaim } from '../../types';

/**
 * Claims a mission's primary role on the server. If that fails, `fallback` is stored, and the next merge of the
 * mission tries again. If the reply does not list this device, the claim is denied and not stored.
 */
export function* registeringMissionPrimaryDevice(
  missionId: number,
  claim: DeviceRoleClaim,
  fallback: LocalPrimaryDeviceInfo,
): SagaGenerator<{ isDenied: boolean }> {
  try {
    if (!(yield* select(getNetworkConnected))) throw new AerowyndError('Disconnected network');
    const devices = yield* callPlatform((headers) => changeDeviceRole(missionId, claim, headers));
    const listed = yield* select(getMissionById, missionId);
    // The reply is out of date if the mission has been claimed again in the meantime, by this or another device.
    if (listed && laterRecord(listed, { ...listed, devices }) === listed)
      return { isDenied: isHeldElsewhere(listed, claim.deviceIdentifier) };
    const own = devices.find(
      ({ deviceIdentifier, endTime }) => deviceIdentifier === claim.deviceIdentifier && !endTime,
    );
    if (own) yield* put(updatePrimaryMissionDevice(missionId, { ...own, status: 'SYNCED' }));
    // The new list of devices shows that an older copy, which may still be on its way, is out of date. Such a copy
    // would ask the crew to take the mission over again.
    if (listed) yield* put(updateSingleMission({ ...listed, devices }));
    return { isDenied: !own };
  } catch (failure) {
    yield* call(logMessage, 'registeringMissionPrimaryDevice', Severity.Error);
    yield* put(updatePrimaryMissionDevice(missionId, fallback));
    yield* call(handleErrorCode, failure);
    return { isDenied: false };
  }
}
