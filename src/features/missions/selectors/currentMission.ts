import { createSelector } from '@reduxjs/toolkit';
import { EMPTY_LIST } from '@/core/selecting';
import type { RootState } from '@/store/rootState';
import { getAdditionalDataMissionListByMissionId, getCurrentMission } from './list';
import { getCurrentMissionId } from './selection';

export const getCurrentMissionOrganisationId = (state: RootState) => getCurrentMission(state)?.organisationId;
export const getCurrentMissionDummy = (state: RootState) => getCurrentMission(state)?.isDummy;
export const getCurrentMissionDiscussions = (state: RootState) => getCurrentMission(state)?.discussions ?? EMPTY_LIST;
export const getCurrentMissionServiceabilitySignoffs = (state: RootState) =>
  getCurrentMission(state)?.serviceabilitySignoffs;
export const getCurrentMissionMaintenanceLogs = (state: RootState) => getCurrentMission(state)?.maintenanceLogs;
export const getCurrentMissionRpaTypes = (state: RootState) => getCurrentMission(state)?.rpaTypes;
export const getCurrentMissionRpaMaintenance = (state: RootState) => getCurrentMission(state)?.rpaTypeMaintenance;
export const getCurrentMissionLatestApproval = (state: RootState) => getCurrentMission(state)?.latestApproval;
export const getCurrentMissionLatestApprovalStatus = (state: RootState) =>
  getCurrentMissionLatestApproval(state)?.status;
export const getCurrentMissionAvailableActions = (state: RootState) => getCurrentMission(state)?.availableActions;
export const getCurrentMissionAirspaceAuthorisationList = (state: RootState) =>
  getCurrentMission(state)?.airspaceAuthorisationList ?? EMPTY_LIST;
export const getCurrentMissionLocationAirspaceJurisdictionAirspaceCheckerUrl = (state: RootState) =>
  getCurrentMission(state)?.location?.airspaceJurisdiction?.airspaceCheckerUrl ?? null;

// ---- workflow and authorities

export const getCurrentMissionWorkflowVersion = (state: RootState) => getCurrentMission(state)?.missionWorkflowVersion;
export const getCurrentMissionWorkflowDelegatedAuthority = (state: RootState) =>
  getCurrentMissionWorkflowVersion(state)?.delegatedAuthority;
export const getCurrentMissionWorkflowDelegatedAuthorityId = (state: RootState) =>
  getCurrentMissionWorkflowDelegatedAuthority(state)?.id;
export const getCurrentMissionWorkflowDelegatedAuthorityManagingOrganisationId = (state: RootState) =>
  getCurrentMissionWorkflowDelegatedAuthority(state)?.organisation?.id;
export const getCurrentMissionWorkflowAdditionalAuthorities = (state: RootState) =>
  getCurrentMissionWorkflowVersion(state)?.additionalAuthorities ?? EMPTY_LIST;
export const getCurrentMissionAdditionalAuthorities = (state: RootState) =>
  getCurrentMission(state)?.additionalAuthorities ?? EMPTY_LIST;

// ---- fetched apart from the mission

export const getCurrentAdditionalDataMission = (state: RootState) => {
  const missionId = getCurrentMissionId(state);
  return missionId === null ? null : getAdditionalDataMissionListByMissionId(state, missionId);
};
export const getCurrentAdditionalDataMissionNotams = (state: RootState) =>
  getCurrentAdditionalDataMission(state)?.notams ?? EMPTY_LIST;

// ---- RPAs, equipment and battery sets: dummies only on a dummy mission

type Resource = { isDummy: boolean };
const offeredOn = <R extends Resource>(resources?: R[], isDummyMission?: boolean): R[] | undefined => {
  if (typeof isDummyMission !== 'boolean') return undefined;
  return isDummyMission ? resources : resources?.filter(({ isDummy }) => !isDummy);
};

export const getCurrentMissionAllCrafts = (state: RootState) => getCurrentMission(state)?.crafts;
export const getCurrentMissionCrafts = createSelector([getCurrentMissionAllCrafts, getCurrentMissionDummy], offeredOn);

export const getCurrentMissionAllEquipments = (state: RootState) => getCurrentMission(state)?.equipment;
export const getCurrentMissionEquipment = createSelector(
  [getCurrentMissionAllEquipments, getCurrentMissionDummy],
  offeredOn,
);

export const getCurrentMissionBatterySets = createSelector(
  [(state: RootState) => getCurrentAdditionalDataMission(state)?.batterySets, getCurrentMissionDummy],
  (batterySets, isDummyMission) => offeredOn(batterySets, isDummyMission) ?? EMPTY_LIST,
);
