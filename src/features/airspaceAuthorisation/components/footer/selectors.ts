import { getCanNavigateToAirspaceAuthorizationCheck } from '@/features/airspace/rules/authorisation';
import {
  getAirspaceErrorMessage,
  getPlannedCheck,
  getPlannedCheckResult,
  getPlanVerdict,
} from '@/features/airspace/selectors';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getUnsentPlanFields } from '@/features/planMission/rules/storedPlan';
import {
  getCurrentPlanningDetails,
  getEditedFields,
  getNewMissionDetails,
  getNewMissionLocation,
} from '@/features/planMission/selectors';
import type { PlanField } from '@/features/planMission/types';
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
    airspaceResult: getPlannedCheckResult(state),
    missionDetails: getNewMissionDetails(state),
    missionLocation: getNewMissionLocation(state),
    workflow: getSelectedWorkflow(state),
  });

const JUDGED: PlanField[] = ['location', 'radius', 'missionDate', 'missionEstimatedTime', 'maximumHeight'];

/** Whether the plan has edits that the authority cannot know yet, because they have not been sent to the server. */
export const getIsPlannedOtherwise = (state: RootState): boolean => {
  const held = getMissionResultById(state, getNewMissionDetails(state).missionId);
  const unsent = [...getEditedFields(state), ...(held ? getUnsentPlanFields(held) : [])];
  return JUDGED.some((field) => unsent.includes(field));
};

/**
 * Whether the plan waits for its verdict. True even before the check begins, so that the row does not change twice.
 */
export const getIsPlanBeingChecked = (state: RootState): boolean =>
  getPlannedCheck(state) !== null &&
  !getPlanVerdict(state) &&
  (getAirspaceCheckLoading(state) || !getAirspaceErrorMessage(state));

export const getIsPlanning = (state: RootState) => getCurrentCalculatedRoute(state)?.name === 'planMission';
