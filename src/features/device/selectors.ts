import { createSelector } from '@reduxjs/toolkit';
import { isValidCoordinate } from '@/core/general';
import { KEEP_EQUAL } from '@/core/selecting';
import { deviceDimensions } from '@/core/sizes';
import { getNativeCapabilitiesState, type RootState } from '@/store/rootState';

/** The stored sizes, or the current ones if none have been stored yet. */
export const getDeviceDimensions = createSelector(
  [getNativeCapabilitiesState],
  (device) => device.deviceDimensions ?? deviceDimensions(),
  KEEP_EQUAL,
);

export const getNetworkConnected = (state: RootState) => getNativeCapabilitiesState(state).isConnected;
export const getOrientation = (state: RootState) => getNativeCapabilitiesState(state).orientation;
export const getDeviceOrientation = (state: RootState) => getNativeCapabilitiesState(state).deviceOrientation;
export const getGlobalRenderKey = (state: RootState) => getNativeCapabilitiesState(state).globalRenderKey;
export const getGlobalErrorCodes = (state: RootState) => getNativeCapabilitiesState(state).globalErrorCodes;
export const getIsCameraPresent = (state: RootState) => getNativeCapabilitiesState(state).isCameraPresent;
export { getIsCameraPresent as getNativeIsCameraPreset };
export const getHasBeenLoadedFirstTime = (state: RootState) => getNativeCapabilitiesState(state).hasBeenLoadedFirstTime;

const getDeviceInfo = (state: RootState) => getNativeCapabilitiesState(state).deviceInfo;
export const getDeviceUniqueId = (state: RootState) => getDeviceInfo(state).uniqueId;
export const getDeviceName = (state: RootState) => getDeviceInfo(state).deviceName;
export const getDeviceType = (state: RootState) => getDeviceInfo(state).deviceType;
export const getDeviceHasNotch = (state: RootState) => getDeviceInfo(state).hasNotch;

// ---- position

export const getLocationActivation = (state: RootState) => getNativeCapabilitiesState(state).locationActive;
export const getLocationActiveStatus = (state: RootState) => getLocationActivation(state).active;
export const getLocationEnabledStatus = (state: RootState) => getLocationActivation(state).enabled;
export const getBackgroundLocationEnabledStatus = (state: RootState) => getLocationActivation(state).backgroundEnabled;

export const getGeoPositionFromOtherSource = (state: RootState) =>
  getNativeCapabilitiesState(state).geoPositionFromOtherSource;
export const getDeviceLocation = (state: RootState) => getNativeCapabilitiesState(state).location;

const WORST_ACCURACY = 100; // metres
const GREATEST_AGE = 120; // seconds

/**
 * Whether the stored position is exact and recent enough for planning. Its age is only checked when it is first used.
 */
export const getHasUsableGpsFix = createSelector([getDeviceLocation], ({ position, timeStamp, coordinates }) => {
  if (timeStamp === null || timeStamp === undefined || !isValidCoordinate(coordinates)) return false;
  if (coordinates.longitude === 0 && coordinates.latitude === 0) return false;
  const accuracy = position?.accuracy;
  if (Number.isFinite(accuracy) && Number(accuracy) > WORST_ACCURACY) return false;
  return Math.trunc((Date.now() - timeStamp) / 1000) <= GREATEST_AGE;
});
