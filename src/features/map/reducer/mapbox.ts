import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import { updateBackendExistingLocation } from '@/features/planMission/actions/draft';
import { changeMapEditMode, resetMapboxState, updateMapCameraCenterCoordinate } from '../actions';
import { renewedKey } from '../rules/renewedKey';
import { initialMapboxState } from '../types';

export const mapboxReducer = createReducer(initialMapboxState, (on) =>
  on
    .addCase(updateMapCameraCenterCoordinate, (state, { payload }) => {
      state.cameraCenterCoordinate = payload.cameraCenterCoordinate;
      state.cameraRenderKey = renewedKey(state.cameraRenderKey);
    })
    .addCase(changeMapEditMode, (state, { payload }) => {
      state.mapEditMode = payload.mapEditMode;
    })
    .addCase(updateBackendExistingLocation, (state) => {
      state.backendLocationUpdateKey = renewedKey(state.backendLocationUpdateKey);
      state.mapEditMode = 'viewOnly';
    })
    .addCase(resetMapboxState, () => initialMapboxState)
    .addCase(logoutUser, () => initialMapboxState),
);
