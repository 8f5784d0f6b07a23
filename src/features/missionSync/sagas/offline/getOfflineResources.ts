import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import { getPlanningDetailsOfPlan } from '@/features/planMission/selectors';
import type { NewMissionDetails } from '@/features/planMission/types';
import type { RootState } from '@/store/rootState';

/** What the plan's own organisation holds of its workflow and its RPAs. */
export const getOfflineResources = (state: RootState, plan: NewMissionDetails) => ({
  workflow: getOrgOfflineMissionPlanningDetails(state, plan.organisationId)?.workflowDocumentations?.find(
    ({ workflowVersionId }) => workflowVersionId === plan.missionWorkflowVersionId,
  ),
  aircrafts: getPlanningDetailsOfPlan(state, plan)?.aircrafts,
});
