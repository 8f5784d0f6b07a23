import { compact, isEmptyObject, uniq } from 'es-toolkit';
import { put, select } from 'typed-redux-saga';
import { getServerDocumentation } from '@/features/documentation/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { toPlanId } from '@/features/missions/rules/moves';
import { getMissionById } from '@/features/missions/selectors/list';
import { updateSelectedOfflineMissionWorkflowId } from '@/features/offlineMode/actions';
import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';
import type { RootState } from '@/store/rootState';
import { isDocumentedBy } from '../../rules/serverCopy';
import { getPlanningDetailsOfPlan, getWorkflowOfPlan } from '../../selectors';
import type { NewMissionDetails } from '../../types';

/**
 * Whether the device holds the server's own documentation for the plan. Unlike the downloaded forms, it includes the
 * approvals and earlier answers, so it is not replaced.
 */
const getHasServerDocumentation = (state: RootState, plan: NewMissionDetails) => {
  const { missionId } = plan;
  if (!isServerId(missionId)) return false;
  const { missionApprovalRequiredDocumentation, missionDocumentation } = getServerDocumentation(state)[missionId] ?? {};
  return (
    !isEmptyObject({ ...missionApprovalRequiredDocumentation, ...missionDocumentation }) &&
    isDocumentedBy(getMissionById(state, missionId), plan)
  );
};

/** Gives the plan the downloaded forms of its workflow and RPAs. Returns false if there are none. */
export function* fileOfflineDocumentation(plan: NewMissionDetails) {
  const id = toPlanId(plan);
  const workflow = yield* select(getWorkflowOfPlan, plan);
  const offline = yield* select(getOrgOfflineMissionPlanningDetails, plan.organisationId);
  const documentation = offline?.workflowDocumentations.find(({ workflowId }) => workflowId === workflow?.workflowId);
  if (!documentation || !id) return false;
  if (yield* select(getHasServerDocumentation, plan)) return true;
  const aircrafts = (yield* select(getPlanningDetailsOfPlan, plan))?.aircrafts ?? [];
  const rpaTypeIds = plan.craftIds.map((craftId) => aircrafts.find((craft) => craft.id === craftId)?.rpaTypeId);
  yield* put(updateSelectedOfflineMissionWorkflowId(documentation, id, uniq(compact(rpaTypeIds))));
  return true;
}
