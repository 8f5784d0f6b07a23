import { createAction } from '@reduxjs/toolkit';
import type { OrientationName } from '@/platform/orientation/types';
import type { DevicePosition, PositionCoordinates, PositionError } from '@/platform/position/types';
import type { DeviceDimensions, DeviceInfo, LocationPermissions } from './types';

export const updateDeviceDimensions = createAction(
  'update_device_dimensions',
  (deviceDimensions: DeviceDimensions) => ({ payload: { deviceDimensions } }),
);
export const NFCSupported = createAction('nfc_supported', (NFCSupportedStatus: boolean) => ({
  payload: { NFCSupportedStatus },
}));
export const NFCFound = createAction('nfc_found', (NFCTagId: string) => ({ payload: { NFCTagId } }));
export const verifyNFC = createAction('verify_nfc', (NFCStatus: boolean) => ({ payload: { NFCStatus } }));
export const startLocation = createAction('start_location');
export const stopLocation = createAction('stop_location');
export const locationError = createAction('location_error', (error: PositionError) => ({ payload: { error } }));
export const storeCurrentLocation = createAction(
  'store_current_location',
  (coordinates: PositionCoordinates, timeStamp: number) => ({ payload: { coordinates, timeStamp } }),
);
/** A permission that is left out stays as it is. */
export const enableLocationServices = createAction('enable_location', (permissions: Partial<LocationPermissions>) => ({
  payload: permissions,
}));
export const checkDeviceConnection = createAction('check_connection', (connection: boolean) => ({
  payload: { connection },
}));
export const updateOrientation = createAction('update_orientation', (orientation: OrientationName) => ({
  payload: { orientation },
}));
export const updateDeviceOrientation = createAction(
  'update_device_orientation',
  (deviceOrientation: OrientationName) => ({
    payload: { deviceOrientation },
  }),
);
export const updateDeviceInfo = createAction('update_device_info', (deviceInfo: DeviceInfo) => ({
  payload: { deviceInfo },
}));
export const checkUserPostLogin = createAction('check_user_previous_post_login', () => ({ payload: {} }));
export const updateGlobalRenderKey = createAction('update_global_render_key', () => ({
  payload: { globalRenderKey: new Date().toISOString() },
}));
export const updateGlobalErrorCode = createAction(
  'update_global_error_code',
  (errorCode: string, isAdding: boolean) => ({ payload: { errorCode, isAdding } }),
);
export const updateIsCameraPresent = createAction('update_is_camera_present', (present: boolean) => ({
  payload: { value: present },
}));
export const storeCurrentLocationFromOtherSource = createAction(
  'store_current_location_from_other_source',
  (geoPositionFromOtherSource: DevicePosition | null) => ({ payload: { geoPositionFromOtherSource } }),
);
export const updateHasBeenLoadedFirstTime = createAction(
  'update_has_been_loaded_first_time',
  (hasBeenLoadedFirstTime: boolean) => ({ payload: { hasBeenLoadedFirstTime } }),
);
export const initiatePermission = createAction('initiate_permission', (fromSettings: boolean) => ({
  payload: { fromSettings },
}));

export const isLocationError = locationError.match;

export const NativeCapabilitiesActions = {
  UPDATE_DEVICE_DIMENSIONS: updateDeviceDimensions.type,
  NFC_SUPPORTED: NFCSupported.type,
  NFC_FOUND: NFCFound.type,
  VERIFY_NFC: verifyNFC.type,
  START_LOCATION: startLocation.type,
  STOP_LOCATION: stopLocation.type,
  LOCATION_ERROR: locationError.type,
  STORE_CURRENT_LOCATION: storeCurrentLocation.type,
  ENABLE_LOCATION: enableLocationServices.type,
  CHECK_CONNECTION: checkDeviceConnection.type,
  UPDATE_ORIENTATION: updateOrientation.type,
  UPDATE_DEVICE_ORIENTATION: updateDeviceOrientation.type,
  UPDATE_DEVICE_INFO: updateDeviceInfo.type,
  CHECK_USER_PREVIOUS_POST_LOGIN: checkUserPostLogin.type,
  UPDATE_GLOBAL_RENDER_KEY: updateGlobalRenderKey.type,
  UPDATE_GLOBAL_ERROR_CODE: updateGlobalErrorCode.type,
  UPDATE_IS_CAMERA_PRESENT: updateIsCameraPresent.type,
  STORE_CURRENT_LOCATION_FROM_OTHER_SOURCE: storeCurrentLocationFromOtherSource.type,
  UPDATE_HAS_BEEN_LOADED_FIRST_TIME: updateHasBeenLoadedFirstTime.type,
  INITIATE_PERMISSION: initiatePermission.type,
} as const;
