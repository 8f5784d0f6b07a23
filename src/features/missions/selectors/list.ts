import { createSelector } from '@reduxjs/toolkit';
import type { FeatureFlag } from '@/core/constants/featureFlags';
import { getDefaultTimezone } from '@/core/general';
import { getFallbackDateFormats } from '@/core/orgDates';
import { EMPTY_LIST, indexById, KEEP_EQUAL } from '@/core/selecting';
import { getMissionListLoading } from '@/features/asyncState/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { Permissions, Roles, type SelectedOrganisation } from '@/features/organisations/types';
import { getMissionListState, type RootState } from '@/store/rootState';
import { findSpecificOrgFeatureFlag, findSpecificOrgPermission } from '../rules/lookups';
import type { MissionId } from '../types';
import { getCurrentMissionId } from './selection';

export const getFallbackOrganisationId = (state: RootState) => getMissionListState(state).fallbackOrganisationId;
/** The organisation to select again as soon as the user has access to it again. */
export const getWithdrawnOrganisationId = (state: RootState) => getMissionListState(state).withdrawnOrganisationId;
export const getStatusFilter = (state: RootState) => getMissionListState(state).statusFilter;
export const getPullRefreshStatus = (state: RootState) => getMissionListState(state).pullRefreshStatus;
export const getTemporaryMissionFromMissionList = (state: RootState) => getMissionListState(state).temporaryMission;
export const getShouldCloneMissions = (state: RootState) => getMissionListState(state).shouldCloneMissions;
export const getIsForInstantMission = (state: RootState) => getMissionListState(state).isForInstantMission;

export const getMissionsUpdatedAt = (state: RootState) => getMissionListState(state).missionsUpdatedAt;
/** When the organisation's planning data was last fetched. */
export const getOrgUpdatedAt = (state: RootState, orgId?: SelectedOrganisation) =>
  getMissionListState(state).orgUpdatedAt[orgId ?? ''] ?? null;

export const getMissionListStatus = (state: RootState) => {
  if (getMissionListLoading(state)) return 'LOADING';
  return getMissionListState(state).failed ? 'FAILED' : 'LOADED';
};

// ---- missions

export const getMissionList = (state: RootState) => getMissionListState(state).missionList;
export const getMissionIdList = createSelector(
  [getMissionList],
  (missions) => missions.map(({ id }) => id),
  KEEP_EQUAL,
);

const getMissionIndex = createSelector([getMissionList], indexById);
export const getMissionById = (state: RootState, missionId?: MissionId | null) => getMissionIndex(state).get(missionId);
/** The server's record of the open mission. */
export const getCurrentMission = (state: RootState) => getMissionById(state, getCurrentMissionId(state)) ?? null;

export const getAdditionalDataMissionList = (state: RootState) => getMissionListState(state).additionalDataMissionList;

const getAdditionalDataIndex = createSelector([getAdditionalDataMissionList], indexById);
export const getAdditionalDataMissionListByMissionId = (state: RootState, missionId?: MissionId | null) =>
  getAdditionalDataIndex(state).get(missionId);

// ---- organisations

export const getOrgList = (state: RootState) => getMissionListState(state).organisationList;
export const getSelectedOrg = (state: RootState) => getMissionListState(state).orgSelected;

export const getSelectedOrgDetail = createSelector(
  [getOrgList, getSelectedOrg],
  (organisations, selected) => organisations.find(({ id }) => id === selected) ?? null,
);

export const getSelectedOrgIsPersonalOrg = (state: RootState): boolean =>
  Boolean(getSelectedOrgDetail(state)?.personalOrganisation);
export const getSelectedOrgName = (state: RootState) => getSelectedOrgDetail(state)?.name ?? null;
export const getSelectedOrgSetup = (state: RootState) => getSelectedOrgDetail(state)?.setup;
export const getSelectedOrgFeatureFlags = (state: RootState) => getSelectedOrgDetail(state)?.featureFlags;
/** Makes the selector for one flag. */
export const selectedOrgHasFeature = (flag: FeatureFlag) => (state: RootState) =>
  findSpecificOrgFeatureFlag(getSelectedOrgFeatureFlags(state), flag);
export const getSelectedOrgPermissions = (state: RootState) => getSelectedOrgDetail(state)?.permissions;
export const getSelectedOrgRoles = (state: RootState) => getSelectedOrgDetail(state)?.roles;
export const getSelectedOrgOwner = (state: RootState): boolean => Boolean(getSelectedOrgDetail(state)?.owner);
export const getSelectedOrgActiveJurisdictions = (state: RootState) => getSelectedOrgDetail(state)?.activeJurisdictions;
export const getOrgSettings = (state: RootState) => getSelectedOrgDetail(state)?.settings;
export const getSelectedOrgUnitsPreferences = (state: RootState) =>
  getSelectedOrgDetail(state)?.unitsPreferences ?? null;

/** The organisation's time zone, or the device's if no organisation is selected. */
export const getSelectedOrgTimeZone = createSelector(
  [getSelectedOrgDetail],
  (organisation) => organisation?.timeZone || getDefaultTimezone(),
);
export const getSelectedOrgDateFormats = (state: RootState) =>
  getSelectedOrgUnitsPreferences(state) ?? getFallbackDateFormats();

export const getPersonalOrgDetails = createSelector(
  [getOrgList, getAuthUser],
  (organisations, user) => organisations.find(({ id }) => id === user?.personalOrganisationId) ?? null,
);
export const getPersonalOrgFeatureFlags = (state: RootState) =>
  getPersonalOrgDetails(state)?.featureFlags ?? EMPTY_LIST;

// ---- what the user may do in the selected organisation

const hasPermission = (state: RootState, permission: Permissions): boolean =>
  findSpecificOrgPermission(getSelectedOrgPermissions(state), permission);
const hasRole = (state: RootState, role: Roles): boolean => getSelectedOrgRoles(state)?.includes(role) ?? false;

export const getSelectedOrgAddMissionPermission = (state: RootState): boolean =>
  hasPermission(state, Permissions.MISSION_ADD) || hasPermission(state, Permissions.MISSION_ADD_OWN);
export const getPermissionCanSubmitMission = (state: RootState) => hasPermission(state, Permissions.MISSION_SUBMIT);
export const getPermissionCanPlanStandardAndInstantMission = (state: RootState): boolean =>
  getSelectedOrgAddMissionPermission(state) && getPermissionCanSubmitMission(state);
export const getPermissionIsForInstantMission = (state: RootState) =>
  hasPermission(state, Permissions.MISSION_INSTANT_MISSION);

export const getSelectedOrgIsPilotRole = (state: RootState) => hasRole(state, Roles.PILOT);
export const getRoleIsForInstantMission = (state: RootState) => hasRole(state, Roles.PILOT_INSTANT_MISSION);
/** All roles of the user that are pilot roles, such as that for instant missions only. */
export const getSelectedOrgPilotRolesOnly = createSelector([getSelectedOrgRoles], (roles) =>
  roles?.filter((role) => role.includes(Roles.PILOT)),
);

// The selectors below decide, together with the two permissions above, which home screen the user gets.

export const getCanSwitchToMissionListAndInstantMission = (state: RootState): boolean =>
  getPermissionIsForInstantMission(state) &&
  getSelectedOrgIsPilotRole(state) &&
  !getPermissionCanPlanStandardAndInstantMission(state);
export const getCanPlanBothButNotAPilotAndWithInstantMissionPermission = (state: RootState): boolean =>
  getPermissionIsForInstantMission(state) &&
  !getSelectedOrgIsPilotRole(state) &&
  getPermissionCanPlanStandardAndInstantMission(state);
export const getCanPlanBothButNotAPilotAndNoInstantMissionPermission = (state: RootState): boolean =>
  !getPermissionIsForInstantMission(state) &&
  !getSelectedOrgIsPilotRole(state) &&
  getPermissionCanPlanStandardAndInstantMission(state);
