import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { isOpenApproval } from '@/features/planMission/rules/presubmit';
import type { DocumentationQuestion } from '../types';

/** Another order is no other question. */
const inOrder = (ids: number[] | undefined) => [...(ids ?? [])].sort((a, b) => a - b);

/** Only a draft's forms change with what is planned. */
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
