import { createReducer, isAnyOf } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import * as actions from './actions';
import { getCheckKey } from './rules/check';
import { type AirspaceCheckParameters, type AirspaceState, initialAirspaceState } from './types';

const setParameters = (state: AirspaceState, fields: Partial<AirspaceCheckParameters>) => {
  state.airspaceCheckParameters = { ...state.airspaceCheckParameters, ...fields };
};

/** Removes the result and its time window. The next check then begins at the current time. */
const endWindow = (state: AirspaceState) => {
  state.airspaceResult = undefined;
  setParameters(state, { startTime: undefined, endTime: undefined });
};

/** The payloads of these actions have the names of the fields that they replace. */
const setsFields = isAnyOf(
  actions.updateAirspaceFeatures,
  actions.updateCheckpointTimezone,
  actions.updateCurrentJurisdiction,
  actions.updateAirspaceCheckParameters,
  actions.updateValidDatasets,
  actions.updateMapLayersInfo,
  actions.updateAirspaceCheckExternalParams,
  actions.updateAirspaceJurisdiction,
  actions.updateAirspaceErrorMessage,
  actions.updateMissedNoticeArea,
);

const setsParameters = isAnyOf(
  actions.updateAirspaceCheckSettingRuleset,
  actions.updateAirspaceCheckSettingTime,
  actions.updateAirspaceCheckSettingMaxHeight,
);

export const airspaceReducer = createReducer(initialAirspaceState, (on) =>
  on
    .addCase(actions.updateAirspaceCheckResult, (state, { payload: { result, plan, time } }) => {
      state.airspaceResult = result;
      state.resultKey = result ? getCheckKey(state) : undefined;
      if (plan) state.planVerdict = { plan, result: result ?? null, time };
    })
    .addCase(actions.cancelAirspaceCheck, (state) => {
      state.airspaceResult = undefined;
    })
    .addCase(actions.endPassedAirspaceCheck, (state, { payload }) => {
      const end = Date.parse(state.airspaceCheckParameters?.endTime ?? '');
      if (end <= payload.now) endWindow(state);
    })
    // Opening the map ends a window that was picked by hand, so that the next check is about the present.
    .addCase(actions.navToAirspaceView, (state) => {
      if (state.airspaceCheckParameters?.duration === null) endWindow(state);
    })
    .addCase(actions.updateAirspaceCheckSettingDate, (state, { payload }) => {
      setParameters(state, { startTime: payload.date });
    })
    .addCase(actions.updateAirspaceCheckSettingRadius, (state, { payload: { radius, queryFeatures } }) => {
      setParameters(state, { radius });
      if (queryFeatures) state.queryFeatures = queryFeatures;
    })
    .addCase(actions.toggleAirspaceInfoButton, (state, { payload }) => {
      state.airspaceInfoButton = payload.value ?? !state.airspaceInfoButton;
    })
    .addCase(actions.updateCachedJurisdiction, (state, { payload: { cachedJurisdiction: entry } }) => {
      state.jurisdictions ??= [];
      const place = state.jurisdictions.findIndex(({ jurisdiction }) => jurisdiction === entry.jurisdiction);
      state.jurisdictions[place < 0 ? state.jurisdictions.length : place] = entry;
    })
    .addCase(actions.initiateFetchNoticeAirspace, (state, { payload }) => {
      state.lastLotamSearchGeometry = payload.boundsGeometry;
    })
    .addMatcher(setsFields, (state, { payload }) => {
      Object.assign(state, payload satisfies Partial<AirspaceState>);
    })
    .addMatcher(setsParameters, (state, { payload }) => setParameters(state, payload))
    .addMatcher(isAnyOf(actions.resetAirspaceReducer, logoutUser, userChanged), () => initialAirspaceState),
);
