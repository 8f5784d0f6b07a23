import { put, retry } from 'typed-redux-saga';
import { ReadableVersionWithPlatform } from '@/core/config';
import { startNativeCapabilitiesIsLoadingDeviceInfo } from '@/features/asyncState/actions';
import { deviceInfo } from '@/platform/deviceInfo';
import { updateDeviceInfo } from '../actions';

const ASK_AGAIN_AFTER = 1000;

export function* getDeviceInfo() {
  yield* put(startNativeCapabilitiesIsLoadingDeviceInfo());
  // The system may start the app before the phone has been unlocked. Without its id it would take its own missions for another's.
  const uniqueId = yield* retry(Infinity, ASK_AGAIN_AFTER, deviceInfo.uniqueId);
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
