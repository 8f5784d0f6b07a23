import { getCanNavigateToAirspaceAuthorizationCheck } from '@/features/airspace/rules/authorisation';
import { getAirspaceCheckResult } from '@/features/airspace/selectors';
import { getCurrentMission } from '@/features/missions/selectors/list';
import {
  getCurrentPlanningDetails,
  getNewMissionDetails,
  getNewMissionLocation,
} from '@/features/planMission/selectors';
import { getCurrentCalculatedRoute } from '@/navigation/service/routeSelectors';
import type { RootState } from '@/store/rootState';

export const getSelectedWorkflow = (state: RootState) => {
  const mission = getCurrentMission(state);
  const versionId = getNewMissionDetails(state).missionWorkflowVersionId ?? mission?.missionWorkflowVersionId;
  const offered = getCurrentPlanningDetails(state)?.missionWorkflows.find(({ id }) => id === versionId);
  return offered ?? mission?.missionWorkflowVersion;
};

export const getCanAuthorise = (state: RootState) =>
  getCanNavigateToAirspaceAuthorizationCheck({
    airspaceResult: getAirspaceCheckResult(state),
    missionDetails: getNewMissionDetails(state),
    missionLocation: getNewMissionLocation(state),
    workflow: getSelectedWorkflow(state),
  });

export const getIsPlanning = (state: RootState) => getCurrentCalculatedRoute(state)?.name === 'planMission';
