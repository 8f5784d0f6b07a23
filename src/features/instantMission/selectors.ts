import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import { getAuthUser } from '@/features/login/selectors';
import { getMissionsFlownHere } from '@/features/missions/selectors/inProgress';
import {
  getCurrentMission,
  getMissionList,
  getOrgSettings,
  getPermissionCanPlanStandardAndInstantMission,
  getPermissionIsForInstantMission,
  getRoleIsForInstantMission,
  getSelectedOrg,
  getSelectedOrgIsPilotRole,
} from '@/features/missions/selectors/list';
import { getDirtyMissions, getInstantMissionResult } from '@/features/missions/selectors/results';
import { type DisplayableMission, MissionType, VisualLineOfSight } from '@/features/missions/types';
import { getWorkflowAuthorityIds } from '@/features/planMission/rules/registerStatuses';
import { getCurrentPlanningDetails } from '@/features/planMission/selectors';
import type { PilotQuestion } from '@/features/planMission/types';
import { getInstantMissionState, type RootState } from '@/store/rootState';
import { computeTimeOfDay } from './rules/timeOfDay';

/**
 * The selected organisation if the user can only fly instant missions there and has no mission list; otherwise null.
 */
const getInstantOnlyOrg = (state: RootState) =>
  getPermissionIsForInstantMission(state) &&
  !getPermissionCanPlanStandardAndInstantMission(state) &&
  !getSelectedOrgIsPilotRole(state)
    ? getSelectedOrg(state)
    : null;

/**
 * Whether a mission is an instant one by its type. A backup's type does not tell, so it counts if the user can only
 * fly instant missions in its organisation.
 */
const isOfInstantType = ({ type, organisationId }: DisplayableMission, instantOnlyOrg: unknown) =>
  type === MissionType.INSTANT_MISSION ||
  (type === MissionType.ORVANE_BACKUP && instantOnlyOrg !== null && organisationId === instantOnlyOrg);

export const isInstantMission = (state: RootState, mission: DisplayableMission) =>
  isOfInstantType(mission, getInstantOnlyOrg(state)) || mission.id === getInstantMissionResult(state)?.id;

/**
 * The kind of mission that this device flies, if any. An instant mission can only be ended on its own screen, even if
 * the user has lost the role or permission for it.
 */
export const getFlownMissionKind = (state: RootState): 'instant' | 'planned' | undefined => {
  const flown = getMissionsFlownHere(state);
  const running = getInstantMissionResult(state);
  if (flown.some(({ mission }) => mission.id === running?.id)) return 'instant';
  return flown.some(({ mission }) => !isInstantMission(state, mission)) ? 'planned' : undefined;
};

/** Instant missions that the server no longer accepts and for which the crew still has to decide about a backup. */
export const getMarkedInstantMissions = createSelector(
  [getDirtyMissions, getMissionList, getInstantOnlyOrg],
  (results, missions, instantOnlyOrg) => {
    const marked = results.filter(({ forBackup }) => forBackup);
    return marked.filter(({ id }) =>
      missions.some((mission) => mission.id === id && isOfInstantType(mission, instantOnlyOrg)),
    );
  },
  KEEP_EQUAL,
);

/** The list record of the open mission if that is an instant mission. */
export const getInstantMission = (state: RootState) => {
  const mission = getCurrentMission(state);
  return mission?.type === MissionType.INSTANT_MISSION ? mission : undefined;
};

export const getInstantMissionWorkflowId = (state: RootState) => getOrgSettings(state)?.instantMissionWorkflowId;

export const getInstantMissionWorkflow = (state: RootState) =>
  getCurrentPlanningDetails(state)?.missionWorkflows.find(
    ({ workflowId }) => workflowId === getInstantMissionWorkflowId(state),
  );

export const getInstantMissionAirspaceCheckParameters = (state: RootState) =>
  getInstantMissionState(state).airspaceCheckParameters;
export const getInstantMissionAirspaceCheckResult = (state: RootState) => getInstantMissionState(state).airspaceResult;
export const getInstantMissionAirspaceMessage = (state: RootState) =>
  getInstantMissionState(state).instantMissionAirspaceMessage;
export const getInstantMissionName = (state: RootState) => getInstantMissionState(state).instantMissionName;
export const getInstantMissionAutomaticName = (state: RootState) => getInstantMissionState(state).automaticName;
export const getInstantMissionError = (state: RootState) => getInstantMissionState(state).instantMissionError;

/**
 * The question to the registers: may the user fly at the time of day of the last check? Undefined if no register
 * applies.
 */
export const getInstantPilotQuestion = createSelector(
  [
    getSelectedOrg,
    (state: RootState) => getAuthUser(state)?.id,
    (state: RootState) => getSelectedOrgIsPilotRole(state) || getRoleIsForInstantMission(state),
    getInstantMissionWorkflow,
    getInstantMissionAirspaceCheckParameters,
  ],
  (managingOrganisationId, userId, isPilot, workflow, check): PilotQuestion | undefined => {
    const authorityIds = getWorkflowAuthorityIds(workflow ?? {});
    if (typeof managingOrganisationId !== 'number' || !userId || !isPilot || authorityIds.length === 0)
      return undefined;
    return {
      authorityIds,
      managingOrganisationId,
      personIds: [userId],
      rpaIds: [],
      timeOfDay: computeTimeOfDay(check?.startTime ?? '', check?.sunsetAndRise),
      visualLineOfSight: VisualLineOfSight.VLOS,
    };
  },
  KEEP_EQUAL,
);
