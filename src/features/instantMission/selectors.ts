import { createSelector } from '@reduxjs/toolkit';
import { KEEP_EQUAL } from '@/core/selecting';
import { getAuthUser } from '@/features/login/selectors';
import { getFlownHere } from '@/features/missions/selectors/inProgress';
import {
  getCurrentMission,
  getMissionList,
  getOrgSettings,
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

/** The organisation in which the user has no list of missions, if the selected one is such. */
const getInstantOnlyOrg = (state: RootState) =>
  getPermissionIsForInstantMission(state) && !getSelectedOrgIsPilotRole(state) ? getSelectedOrg(state) : null;

/** The type of a backup does not tell whether it is flown as an instant mission. */
const isOfInstantType = ({ type, organisationId }: DisplayableMission, instantOnlyOrg: unknown) =>
  type === MissionType.INSTANT_MISSION ||
  (type === MissionType.ORVANE_BACKUP && instantOnlyOrg !== null && organisationId === instantOnlyOrg);

export const isInstantMission = (state: RootState, mission: DisplayableMission) =>
  isOfInstantType(mission, getInstantOnlyOrg(state)) || mission.id === getInstantMissionResult(state)?.id;

/**
 * Whether what this device flies is the instant mission; undefined while it flies nothing. It can only be ended on its
 * own screen, whatever role or permission the user has lost since the take-off.
 */
export const getIsFlightInstant = (state: RootState): boolean | undefined => {
  const flown = getFlownHere(state);
  const running = getInstantMissionResult(state);
  if (flown.some(({ mission }) => mission.id === running?.id)) return true;
  return flown.some(({ mission }) => !isInstantMission(state, mission)) ? false : undefined;
};

/** Copies that the server no longer takes, and about which nobody has decided. */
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

/** The server's record of the open mission where that is an instant one. */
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

/** Whether the registers let the user fly at the time of day of the last check; none where no register counts. */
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
