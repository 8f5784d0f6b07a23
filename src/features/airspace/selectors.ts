import { heightToFeet } from '@/core/orgUnits';
import { EMPTY_LIST } from '@/core/selecting';
import { getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import {
  getAddMissionEligibility,
  getCurrentPlanningDetails,
  getNewMissionDetails,
} from '@/features/planMission/selectors';
import { getAirspaceState, type RootState } from '@/store/rootState';
import { getCheckKey } from './rules/check';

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

/** Whether the user can plan a mission from the check: the organisation needs a workflow for its very ruleset. */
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

/** The height of the open plan as a check takes it; nothing while the plan has none. */
export const getPlannedHeightInFeet = (state: RootState): number | undefined => {
  const { maximumHeight } = getNewMissionDetails(state);
  return maximumHeight ? heightToFeet(maximumHeight, getSelectedOrgUnitsPreferences(state)?.heightUnit) : undefined;
};
