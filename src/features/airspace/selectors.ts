import { createSelector } from '@reduxjs/toolkit';
import { isEqual } from 'es-toolkit';
import { heightToFeet } from '@/core/orgUnits';
import { EMPTY_LIST, KEEP_EQUAL } from '@/core/selecting';
import { toLocationCheck } from '@/features/map/rules/editedLocation';
import { toTheSecond } from '@/features/missions/rules/instants';
import { getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import {
  getAddMissionEligibility,
  getCurrentPlanningDetails,
  getHasUnclearInput,
  getNewMissionDetails,
  getNewMissionLocation,
  getPlannedWorkflow,
} from '@/features/planMission/selectors';
import { getAirspaceState, type RootState } from '@/store/rootState';
import { getCheckKey, locationOf } from './rules/check';
import { DefaultFlyHeightInFeet, type PlannedCheck } from './types';

export const getCheckpointTimeZone = (state: RootState) => getAirspaceState(state).timezone;
export const getAirspaceQueryFeatures = (state: RootState) => getAirspaceState(state).queryFeatures ?? EMPTY_LIST;
export const getAirspaceNearbyFeatures = (state: RootState) => getAirspaceState(state).nearbyFeatures ?? EMPTY_LIST;
export const getAirspaceCheckParameters = (state: RootState) => getAirspaceState(state).airspaceCheckParameters;
export const getAirspaceCheckParamRuleset = (state: RootState) => getAirspaceCheckParameters(state)?.ruleset;
export const getAirspaceCheckResult = (state: RootState) => getAirspaceState(state).airspaceResult;
export const getAirspaceCheckExternalParams = (state: RootState) => getAirspaceState(state).externalParams;
export const getAirspaceErrorMessage = (state: RootState) => getAirspaceState(state).errorMessage;

// ---- the map

export const getAirspaceInfoButton = (state: RootState) => getAirspaceState(state).airspaceInfoButton;
export const getValidDatasets = (state: RootState) => getAirspaceState(state).validDatasets;
export const getMapLayersInfo = (state: RootState) => getAirspaceState(state).mapLayersInfo;
export const getLastLotamSearchGeometry = (state: RootState) => getAirspaceState(state).lastLotamSearchGeometry ?? null;

export const getMissedNoticeArea = (state: RootState) => getAirspaceState(state).missedNoticeArea;

/** Whether the LOTAMs of the checked area are missing: their search has failed or is still running. */
export const getLacksCheckedNotices = (state: RootState): boolean => {
  const missed = getMissedNoticeArea(state);
  return missed !== undefined && isEqual(missed, locationOf(getAirspaceState(state).queryFeatures));
};

// ---- jurisdictions

export const getAirspaceJurisdiction = (state: RootState) => getAirspaceState(state).airspaceJurisdiction;
export const getAirspaceCheckJurisdiction = (state: RootState) => getAirspaceState(state).jurisdiction;
export const getCachedJurisdictions = (state: RootState) => getAirspaceState(state).jurisdictions ?? EMPTY_LIST;

export const getCurrentCachedJurisdiction = (state: RootState) => {
  const current = getAirspaceCheckJurisdiction(state);
  return current ? getCachedJurisdictions(state).find(({ jurisdiction }) => jurisdiction === current) : undefined;
};

export const getCurrentJurisdictionRulesetIdentifiers = (state: RootState) =>
  getCurrentCachedJurisdiction(state)?.rulesetIdentifiers;

/** Whether the user can plan a mission from the check. The organisation needs a workflow for exactly its ruleset. */
export const getApplyAirspaceCheckMissionEligibility = (state: RootState): boolean => {
  const jurisdiction = getAirspaceCheckJurisdiction(state);
  const ruleset = getAirspaceCheckParamRuleset(state);
  if (!jurisdiction || !ruleset || !getAddMissionEligibility(state)) return false;
  return (getCurrentPlanningDetails(state)?.missionWorkflows ?? []).some((workflow) => {
    const type = workflow?.delegatedAuthority?.authorityType;
    return type?.jurisdiction?.identifier === jurisdiction && type.ruleset?.identifier === ruleset;
  });
};

/** Whether the place or the conditions have changed since the result came. */
export const getIsAirspaceResultOutdated = (state: RootState): boolean => {
  const slice = getAirspaceState(state);
  return Boolean(slice.airspaceResult) && slice.resultKey !== undefined && slice.resultKey !== getCheckKey(slice);
};

// ---- the open plan

/** The open plan's height in feet; undefined while it has none. */
export const getPlannedHeightInFeet = (state: RootState): number | undefined => {
  const { maximumHeight } = getNewMissionDetails(state);
  return maximumHeight ? heightToFeet(maximumHeight, getSelectedOrgUnitsPreferences(state)?.heightUnit) : undefined;
};

const getPlannedArea = createSelector([getNewMissionLocation], toLocationCheck);

/** The features of the plan's place that are checked; empty while it has no place. */
export const getPlannedFeatures = (state: RootState) => getPlannedArea(state)?.features ?? EMPTY_LIST;
export const getPlannedRadius = (state: RootState) => getPlannedArea(state)?.radius ?? null;

/**
 * Everything in the open plan that its verdict depends on. Null while the plan has no place or an unreadable number.
 */
export const getPlannedCheck = createSelector(
  [
    getPlannedFeatures,
    getNewMissionDetails,
    (state: RootState) => getPlannedWorkflow(state)?.delegatedAuthority?.authorityType?.ruleset?.identifier,
    getPlannedHeightInFeet,
    getHasUnclearInput,
  ],
  (
    features,
    { missionDate, missionEstimatedTime, craftIds },
    ruleset,
    maximumHeight = DefaultFlyHeightInFeet,
    hasUnclearInput,
  ): PlannedCheck | null => {
    const location = locationOf(features);
    if (!location || hasUnclearInput) return null;
    // The server may write the same time in another format.
    const time = Date.parse(missionDate);
    const start = Number.isNaN(time) ? null : toTheSecond(time);
    return { location, ruleset, maximumHeight, missionDate: start, missionEstimatedTime, craftIds };
  },
  KEEP_EQUAL,
);

export const getLastPlanVerdict = (state: RootState) => getAirspaceState(state).planVerdict;

/** The verdict on the plan as it is now; undefined if the last one was for an earlier state of the plan. */
export const getPlanVerdict = (state: RootState) => {
  const last = getLastPlanVerdict(state);
  return isEqual(last?.plan, getPlannedCheck(state)) ? last : undefined;
};

export const getPlannedCheckResult = (state: RootState) => getPlanVerdict(state)?.result;
