import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { Platform } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { randomId } from '../randomId';
import { secureStorage } from '../secureStorage';
import type { DeviceInfo } from './types';

const version = Application.nativeApplicationVersion ?? '';
const buildNumber = Application.nativeBuildVersion ?? '';

const SERVICE = { service: 'device' };
/** A status bar without a notch is at most this high. */
const PLAIN_STATUS_BAR = 24;

export const deviceInfo = {
  os: Platform.OS === 'ios' ? 'ios' : 'android',
  apiLevel: Device.platformApiLevel ?? 0,
  manufacturer: Device.manufacturer ?? '',
  appName: Application.applicationName ?? '',
  version,
  buildNumber,
  readableVersion: `${version}.${buildNumber}`,
  systemName: Device.osName ?? '',
  systemVersion: Device.osVersion ?? '',
  deviceName: Device.deviceName ?? Device.modelName ?? '',
  deviceType: Device.deviceType === Device.DeviceType.TABLET ? 'Tablet' : 'Handset',
  deviceId: Device.modelId ?? Device.modelName ?? '',
  hardware: Device.designName ?? '',
  product: Device.productName ?? '',
  hasNotch: (initialWindowMetrics?.insets.top ?? 0) > PLAIN_STATUS_BAR,

  uniqueId: async () => {
    if (Platform.OS === 'android') return Application.getAndroidId();
    // Stored, because the system may give another id after the maker's apps were all removed, and none right after a
    // restart.
    const stored = await secureStorage.get('uniqueId', SERVICE);
    if (stored) return stored;
    const id = (await Application.getIosIdForVendorAsync()) ?? randomId();
    await secureStorage.set('uniqueId', id, SERVICE);
    return id;
  },
  hasCamera: async () => Platform.OS === 'ios' || Device.hasPlatformFeatureAsync('android.hardware.camera.any'),
} satisfies DeviceInfo;
