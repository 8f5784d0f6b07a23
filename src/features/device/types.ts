import type { OrientationName } from '@/platform/orientation/types';
import type { PermissionId, PermissionResult } from '@/platform/permissions/types';
import type { DevicePosition, PositionCoordinates } from '@/platform/position/types';

type Size = { width: number; height: number };

export type DeviceDimensions = { window: Size; screen: Size };

export type DeviceLocation = {
  position: PositionCoordinates | null;
  timeStamp: number | null;
  coordinates: { longitude: number | null; latitude: number | null };
};

export type DeviceInfo = {
  loading: boolean | null;
  uniqueId: string | null;
  deviceName: string | null;
  /** "Tablet", "Handset" and others. */
  deviceType: string | null;
  readableVersionWithPlatform: string | null;
  hasNotch: boolean | null;
  osVersion: string | null;
  hardwareInfo: string | null;
};

export type LocationPermissions = { enabled: boolean; backgroundEnabled: boolean };

export type PermissionListItem = {
  key: PermissionId;
  value: PermissionResult;
  name: string;
  request: () => Promise<boolean>;
};

/** The position as one screen knows it. */
export type GeolocationState = {
  position?: DevicePosition;
  gpsEnabled: boolean;
  backgroundGpsEnabled: boolean;
  hasValidLocation: boolean;
  /** Empty if there is no error. */
  error?: string;
  /** Longitude and latitude. */
  coordinate?: [number, number];
  /** The app was in the background after this position was found, so the device may have moved. */
  isOld?: boolean;
  diagnostics?: { errorCode: number; rawError: string };
};

export type NativeCapabilitiesState = {
  deviceDimensions: DeviceDimensions | null;
  isConnected: boolean;
  /** Oldest first. */
  disconnectionLogs: { timestamp: string }[];
  orientation: OrientationName;
  deviceOrientation: OrientationName;
  /** `active`: a position watch has been asked for; the others are permissions. */
  locationActive: LocationPermissions & { active: boolean };
  location: DeviceLocation;
  deviceInfo: DeviceInfo;
  /** Screens redraw when it changes. */
  globalRenderKey: string;
  globalErrorCodes: string[];
  isCameraPresent: boolean;
  coordinates: { longitude: number; latitude: number };
  /** The last fix of the geolocation service; null when it has lost its position or its permission. */
  geoPositionFromOtherSource?: DevicePosition | null;
  hasBeenLoadedFirstTime: boolean;
};

export const initialNativeCapabilitiesState: NativeCapabilitiesState = {
  deviceDimensions: null,
  isConnected: false,
  disconnectionLogs: [],
  orientation: 'PORTRAIT',
  deviceOrientation: 'UNKNOWN',
  locationActive: { active: false, enabled: false, backgroundEnabled: false },
  location: { position: null, timeStamp: null, coordinates: { longitude: null, latitude: null } },
  deviceInfo: {
    loading: null,
    uniqueId: null,
    deviceName: null,
    deviceType: null,
    readableVersionWithPlatform: null,
    hasNotch: null,
    osVersion: null,
    hardwareInfo: null,
  },
  globalRenderKey: new Date().toISOString(),
  globalErrorCodes: [],
  isCameraPresent: true,
  coordinates: { longitude: 0, latitude: 0 },
  hasBeenLoadedFirstTime: false,
};
