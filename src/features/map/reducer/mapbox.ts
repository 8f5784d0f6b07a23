import { createReducer } from '@reduxjs/toolkit';
import { loadNewMissionDataFromAirspaceCheck } from '@/features/airspace/actions';
import { logoutUser } from '@/features/login/actions';
import { changeOrganisation } from '@/features/missions/actions/list';
import {
  clearUpCurrentPlanningDetails,
  loadDraftData,
  updateBackendExistingLocation,
} from '@/features/planMission/actions/draft';
import { changeMapEditMode, resetMapboxState, updateMapCameraCenterCoordinate } from '../actions';
import { renewedKey } from '../rules/renewedKey';
import { initialMapboxState, type MapboxState } from '../types';

/** Ends the editing of a flight area when another plan is opened: the stored edit mode belonged to the old plan. */
const endEditing = (state: MapboxState) => {
  state.mapEditMode = 'viewOnly';
};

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
    .addCase(loadDraftData, (state, { payload }) => {
      if (!payload.noRedirect) endEditing(state);
    })
    .addCase(clearUpCurrentPlanningDetails, endEditing)
    .addCase(loadNewMissionDataFromAirspaceCheck, endEditing)
    .addCase(changeOrganisation, endEditing)
    .addCase(resetMapboxState, () => initialMapboxState)
    .addCase(logoutUser, () => initialMapboxState),
);
