import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { changeOrganisation } from '@/features/missions/actions/list';
import * as actions from './actions';
import { drawFlightArea, isOfACheck } from './rules/instantCheck';
import { initialInstantMissionState } from './types';

export const instantMissionReducer = createReducer(initialInstantMissionState, (on) =>
  on
    .addCase(actions.instantMissionUpdateAirspaceCheckResult, (state, { payload }) => {
      state.airspaceResult = payload.result;
      state.airspaceCheckParameters = payload.parameters;
    })
    .addCase(actions.updateInstantMissionAirspaceCheckSettingMaxHeight, (state, { payload }) => {
      state.airspaceCheckParameters = { ...state.airspaceCheckParameters, ...payload };
    })
    .addCase(actions.updateInstantMissionAirspaceCheckSettingRadius, (state, { payload: { radius } }) => {
      const held = state.airspaceCheckParameters;
      // The new circle is drawn at once, because the notices are searched inside it even if the next check fails.
      const flightArea = isOfACheck(held) ? { flightArea: drawFlightArea(held.flightAreaCenter, radius) } : {};
      state.airspaceCheckParameters = { ...held, radius, ...flightArea };
    })
    .addCase(actions.updateInstantMissionAirspaceMessage, (state, { payload }) => {
      state.instantMissionAirspaceMessage = payload.message;
    })
    .addCase(actions.updateInstantMissionName, (state, { payload }) => {
      state.instantMissionName = payload.name;
    })
    .addCase(actions.updateInstantMissionAutomaticName, (state, { payload }) => {
      state.automaticName = payload.name;
    })
    .addCase(actions.updateInstantMissionDetailsError, (state, { payload }) => {
      state.instantMissionError = payload.error;
    })
    // The last check stays on the screen while the next mission is prepared.
    .addCase(actions.resetInstantMission, ({ airspaceResult, airspaceCheckParameters }) => ({
      ...initialInstantMissionState,
      airspaceResult,
      airspaceCheckParameters,
    }))
    // The name was typed for a mission of the previous organisation.
    .addCase(changeOrganisation, (state, { payload: { newOrgId, prevOrgId } }) => {
      if (newOrgId === prevOrgId || prevOrgId === null) return;
      state.instantMissionName = null;
    })
    .addCase(logoutUser, () => initialInstantMissionState)
    .addCase(userChanged, () => initialInstantMissionState),
);
