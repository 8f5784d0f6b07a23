import { partition, uniqBy } from 'es-toolkit';
import type { FormResponse } from '@/features/documentation/types';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { Approval } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { ApprovalStatus } from '../types';

export const PRE_SUBMIT = WorkflowStep.WFS_PRE_SUBMIT;

export const isOpenApproval = ({ status }: Approval) =>
  status !== ApprovalStatus.CANCELLED && status !== ApprovalStatus.REJECTED;

/** An authority's forms belong to its newest open approval, once there is one. */
export const toApprovalKey = (response: FormResponse, approvals: Approval[]): FormResponse => {
  const { requiringEntityType: type, requiringEntityId: entityId, formId } = response;
  const earlier = type === 'MissionApproval' ? approvals.find(({ id }) => id === entityId) : undefined;
  if (earlier && isOpenApproval(earlier)) return response;
  const versionId = type === 'AuthorityWorkflowVersion' ? entityId : earlier?.authorityWorkflowVersionId;
  const approval = approvals.findLast((one) => isOpenApproval(one) && one.authorityWorkflowVersionId === versionId);
  if (!versionId || !approval) return response;
  return {
    ...response,
    requiringEntityType: 'MissionApproval',
    requiringEntityId: approval.id,
    localId: `${PRE_SUBMIT}-MissionApproval-${approval.id}-${formId}`,
  };
};

/** The first response to each form. One given for the approval itself is newer than any that is moved to it. */
export const toApprovalKeys = (responses: FormResponse[], approvals: Approval[]): FormResponse[] => {
  const [kept, moved] = partition(responses, (response) => toApprovalKey(response, approvals) === response);
  return uniqBy([...kept, ...moved.map((response) => toApprovalKey(response, approvals))], formResponseKey);
};
