import { call, put, retry } from 'typed-redux-saga';
import { ReadableVersionWithPlatform } from '@/core/config';
import { logException } from '@/core/logging';
import { startNativeCapabilitiesIsLoadingDeviceInfo } from '@/features/asyncState/actions';
import { deviceInfo } from '@/platform/deviceInfo';
import { updateDeviceInfo } from '../actions';

const ASK_AGAIN_AFTER = 1000;

/**
 * Reads the device's id, again and again if that fails: the system may start the app before the phone is unlocked.
 * Without the id, the app would take its own missions for those of another device.
 */
function* askForId() {
  try {
    return yield* call(deviceInfo.uniqueId);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:getDeviceInfo');
    return yield* retry(Infinity, ASK_AGAIN_AFTER, deviceInfo.uniqueId);
  }
}

export function* getDeviceInfo() {
  yield* put(startNativeCapabilitiesIsLoadingDeviceInfo());
  const uniqueId = yield* call(askForId);
  const { deviceName, deviceType, hasNotch, systemName, systemVersion, deviceId } = deviceInfo;
  const { manufacturer, hardware, product } = deviceInfo;
  yield* put(
    updateDeviceInfo({
      loading: false,
      uniqueId,
      deviceName,
      deviceType,
      readableVersionWithPlatform: ReadableVersionWithPlatform,
      hasNotch,
      osVersion: `${systemName}_${systemVersion} - ${deviceId}`,
      hardwareInfo: `[${manufacturer}: ${hardware}] - [${deviceType}: ${product}]`,
    }),
  );
}
