import { getCurrentMission, getOrgSettings } from '@/features/missions/selectors/list';
import { MissionType } from '@/features/missions/types';
import { getInstantMissionState, type RootState } from '@/store/rootState';

/** The server's record of the open mission where that is an instant one. */
export const getInstantMission = (state: RootState) => {
  const mission = getCurrentMission(state);
  return mission?.type === MissionType.INSTANT_MISSION ? mission : undefined;
};

export const getInstantMissionWorkflowId = (state: RootState) => getOrgSettings(state)?.instantMissionWorkflowId;

export const getInstantMissionAirspaceCheckParameters = (state: RootState) =>
  getInstantMissionState(state).airspaceCheckParameters;
export const getInstantMissionAirspaceCheckResult = (state: RootState) => getInstantMissionState(state).airspaceResult;
export const getInstantMissionAirspaceMessage = (state: RootState) =>
  getInstantMissionState(state).instantMissionAirspaceMessage;
export const getInstantMissionName = (state: RootState) => getInstantMissionState(state).instantMissionName;
export const getInstantMissionAutomaticName = (state: RootState) => getInstantMissionState(state).automaticName;
export const getInstantMissionError = (state: RootState) => getInstantMissionState(state).instantMissionError;
