import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import { getPlanningDetailsOfPlan } from '@/features/planMission/selectors';
import type { NewMissionDetails } from '@/features/planMission/types';
import type { RootState } from '@/store/rootState';

/** The workflow and the RPAs that the device keeps for the plan's own organisation. */
export const getOfflineResources = (state: RootState, plan: NewMissionDetails) => ({
  workflow: getOrgOfflineMissionPlanningDetails(state, plan.organisationId)?.workflowDocumentations?.find(
    ({ workflowVersionId }) => workflowVersionId === plan.missionWorkflowVersionId,
  ),
  aircrafts: getPlanningDetailsOfPlan(state, plan)?.aircrafts,
});
