import { createReducer } from '@reduxjs/toolkit';
import {
  checkDeviceConnection,
  enableLocationServices,
  startLocation,
  stopLocation,
  storeCurrentLocation,
  storeCurrentLocationFromOtherSource,
  updateDeviceDimensions,
  updateDeviceInfo,
  updateDeviceOrientation,
  updateGlobalErrorCode,
  updateGlobalRenderKey,
  updateHasBeenLoadedFirstTime,
  updateIsCameraPresent,
  updateOrientation,
} from './actions';
import { initialNativeCapabilitiesState } from './types';

const LONGEST_LOG = 30;

/** Not reset on a logout, as this data is about the device and not about the user. */
export const nativeCapabilitiesReducer = createReducer(initialNativeCapabilitiesState, (on) =>
  on
    .addCase(updateDeviceDimensions, (state, { payload }) => {
      state.deviceDimensions = payload.deviceDimensions;
    })
    .addCase(updateOrientation, (state, { payload }) => {
      state.orientation = payload.orientation;
    })
    .addCase(updateDeviceOrientation, (state, { payload }) => {
      state.deviceOrientation = payload.deviceOrientation;
    })
    .addCase(updateDeviceInfo, (state, { payload }) => {
      state.deviceInfo = payload.deviceInfo;
    })
    .addCase(updateIsCameraPresent, (state, { payload }) => {
      state.isCameraPresent = payload.value;
    })
    .addCase(updateHasBeenLoadedFirstTime, (state, { payload }) => {
      state.hasBeenLoadedFirstTime = payload.hasBeenLoadedFirstTime;
    })
    .addCase(checkDeviceConnection, (state, { payload: { connection } }) => {
      state.isConnected = connection;
      if (connection) return;
      const entry = { timestamp: new Date().toISOString() };
      state.disconnectionLogs = [...state.disconnectionLogs, entry].slice(-LONGEST_LOG);
    })

    // ---- position
    .addCase(startLocation, ({ locationActive }) => {
      locationActive.active = true;
    })
    .addCase(stopLocation, ({ locationActive }) => {
      locationActive.active = false;
    })
    .addCase(enableLocationServices, ({ locationActive }, { payload: { enabled, backgroundEnabled } }) => {
      locationActive.enabled = enabled ?? locationActive.enabled;
      locationActive.backgroundEnabled = backgroundEnabled ?? locationActive.backgroundEnabled;
    })
    .addCase(storeCurrentLocation, (state, { payload: { coordinates, timeStamp } }) => {
      const { longitude, latitude } = coordinates;
      state.location = { position: coordinates, timeStamp, coordinates: { longitude, latitude } };
      state.coordinates = { longitude, latitude };
    })
    .addCase(storeCurrentLocationFromOtherSource, (state, { payload }) => {
      state.geoPositionFromOtherSource = payload.geoPositionFromOtherSource;
    })

    // ---- what the screens watch
    .addCase(updateGlobalRenderKey, (state, { payload }) => {
      state.globalRenderKey = payload.globalRenderKey;
    })
    .addCase(updateGlobalErrorCode, (state, { payload: { errorCode, isAdding } }) => {
      const others = state.globalErrorCodes.filter((code) => code !== errorCode);
      if (!isAdding) state.globalErrorCodes = others;
      else if (others.length === state.globalErrorCodes.length) state.globalErrorCodes.push(errorCode);
      state.globalRenderKey = new Date().toISOString();
    }),
);
