import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { isOpenApproval } from '@/features/planMission/rules/presubmit';
import type { DocumentationQuestion } from '../types';

/** Sorts the ids, so that another order does not count as a change. */
const inOrder = (ids: number[] | null | undefined) => [...(ids ?? [])].sort((a, b) => a - b);

/**
 * Everything in a draft that decides which forms it needs. Undefined for other missions, whose forms do not change any
 * more.
 */
export const toDocumentationQuestion = (mission: DisplayableMission | undefined): DocumentationQuestion | undefined => {
  if (mission?.status !== MissionStatus.DRAFT) return undefined;
  const { id: missionId, missionWorkflowVersionId, craftIds, approvals, additionalAuthorities } = mission;
  return {
    missionId,
    missionWorkflowVersionId: missionWorkflowVersionId ?? null,
    craftIds: inOrder(craftIds),
    approvalIds: inOrder(approvals?.filter(isOpenApproval).map(({ id }) => id)),
    authorityIds: inOrder(additionalAuthorities?.map(({ id }) => id)),
  };
};
