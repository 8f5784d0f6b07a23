import { createReducer } from '@reduxjs/toolkit';
import { getDefaultTimezone } from '@/core/general';
import { isAnotherPlace } from '@/features/map/rules/editedLocation';
import { featuresToLocationFeatures } from '@/features/map/rules/locationFeatures';
import {
  clearMissionStartedInOrvane,
  forceUpdateCrew,
  forceUpdateRpas,
  setDefaultFlightAreaRadius,
  setMissionLocationByUserPosition,
  updateAdditionalRpas,
  updateBackendExistingLocation,
  updateCrewMember,
  updateDraftJurisdiction,
  updateEquipmentList,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateMissionLocationName,
  updateTimezone,
} from '../actions/draft';
import { toCraftIds, updateCrew, updateNewMissionDetailsHelper } from '../rules/draftEdits';
import { INITIAL_NEW_MISSION_LOCATION, initialPlanMissionState, PlanMissionTitles } from '../types';

/** Handles the actions that edit the plan. `planMissionReducer` notes which fields they have changed. */
export const editPlan = createReducer(initialPlanMissionState, (on) => {
  on.addCase(updateGeneralMissionDetails, (state, { payload }) => {
    state.newMissionDetails = updateNewMissionDetailsHelper(state.newMissionDetails, payload);
    if (payload.type === PlanMissionTitles.TITLE_TIME_ZONE) state.isTimeZoneGiven = true;
  })
    .addCase(updateTimezone, (state, { payload }) => {
      const draft = state.newMissionDetails;
      const keepsOwn = state.isTimeZoneGiven || state.ruleset;
      const zone = payload.timezone || (keepsOwn ? draft.timeZone : getDefaultTimezone());
      state.serverTimezone = zone;
      if (!state.isTimeZoneGiven) draft.timeZone = zone;
    })
    .addCase(updateCrewMember, ({ newMissionDetails }, { payload: { selectedMissionCrew, authId } }) => {
      newMissionDetails.missionCrew = updateCrew(newMissionDetails.missionCrew, selectedMissionCrew, authId);
    })
    .addCase(forceUpdateCrew, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.missionCrew = payload.crew;
    })
    .addCase(updateAdditionalRpas, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.craftIds = toCraftIds(newMissionDetails.craftIds[0], payload.additionalRpas);
    })
    .addCase(forceUpdateRpas, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.craftIds = payload.craftIds;
    })
    .addCase(updateEquipmentList, ({ newMissionDetails }, { payload }) => {
      newMissionDetails.equipmentIds = payload.equipmentIdList;
    })

    // ---- location
    .addCase(updateMissionLocation, (state, { payload }) => {
      const { centralCoordinate, flightAreaRadius, featureCollection } = payload;
      // The name of the previous place would be wrong for the new one.
      if (isAnotherPlace(state.newMissionLocation, featureCollection))
        state.newMissionLocation.name = state.newMissionDetails.name;
      Object.assign(state.newMissionLocation, {
        features: featuresToLocationFeatures(featureCollection),
        centralCoordinate,
        flightAreaRadius,
        featureCollection,
        backendLocationCenter: null,
        backendLocation: null,
        derivedFromId: undefined,
        dirty: true,
      });
    })
    .addCase(updateBackendExistingLocation, (state, { payload }) => {
      const { locationFeatures, features, ...chosen } = payload;
      state.missionStartedInOrvane = false;
      state.newMissionLocation = {
        ...INITIAL_NEW_MISSION_LOCATION,
        ...chosen,
        features: locationFeatures ?? [],
        featureCollection: features?.length ? features : null,
        dirty: true,
      };
    })
    .addCase(setMissionLocationByUserPosition, (state, { payload }) => {
      state.newMissionLocation = {
        ...INITIAL_NEW_MISSION_LOCATION,
        centralCoordinate: payload.coordinate,
        dirty: true,
      };
      if (!state.isTimeZoneGiven) state.newMissionDetails.timeZone = state.serverTimezone || getDefaultTimezone();
    })
    .addCase(updateMissionLocationName, ({ newMissionLocation }, { payload }) => {
      newMissionLocation.name = payload.name;
    })
    .addCase(setDefaultFlightAreaRadius, (state, { payload }) => {
      state.newMissionLocation.flightAreaRadius = payload.flightAreaRadius;
      state.missionStartedInOrvane = true;
    })
    .addCase(clearMissionStartedInOrvane, (state) => {
      state.missionStartedInOrvane = false;
    })
    .addCase(updateDraftJurisdiction, (state, { payload }) => {
      state.jurisdiction = payload.jurisdiction;
    });
});
