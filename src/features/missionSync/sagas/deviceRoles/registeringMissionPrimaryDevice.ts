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
 * Claims a mission's primary role. Where that fails `fallback` is stored: the next merge of the mission tries again.
 * A reply that does not list this device stores nothing, and is `isDenied`.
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
    // The mission has been claimed again while this reply was on its way, also by this device.
    if (listed && laterRecord(listed, { ...listed, devices }) === listed)
      return { isDenied: isHeldElsewhere(listed, claim.deviceIdentifier) };
    const own = devices.find(
      ({ deviceIdentifier, endTime }) => deviceIdentifier === claim.deviceIdentifier && !endTime,
    );
    if (own) yield* put(updatePrimaryMissionDevice(missionId, { ...own, status: 'SYNCED' }));
    // By them an older copy that is still on its way is known: it would ask the crew to take the mission over again.
    if (listed) yield* put(updateSingleMission({ ...listed, devices }));
    return { isDenied: !own };
  } catch (failure) {
    yield* call(logMessage, 'registeringMissionPrimaryDevice', Severity.Error);
    yield* put(updatePrimaryMissionDevice(missionId, fallback));
    yield* call(handleErrorCode, failure);
    return { isDenied: false };
  }
}
