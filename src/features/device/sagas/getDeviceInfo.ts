import { call, put } from 'typed-redux-saga';
import { ReadableVersionWithPlatform } from '@/core/config';
import { startNativeCapabilitiesIsLoadingDeviceInfo } from '@/features/asyncState/actions';
import { deviceInfo } from '@/platform/deviceInfo';
import { updateDeviceInfo } from '../actions';

export function* getDeviceInfo() {
  yield* put(startNativeCapabilitiesIsLoadingDeviceInfo());
  const uniqueId = yield* call(deviceInfo.uniqueId);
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
