import { partition, uniqBy } from 'es-toolkit';
import { toLocalId } from '@/features/documentation/rules/sync';
import type { DocumentationState, FormResponse } from '@/features/documentation/types';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { Approval, MissionId, MissionResult } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { ApprovalStatus } from '../types';

export const PRE_SUBMIT = WorkflowStep.WFS_PRE_SUBMIT;

export const isOpenApproval = ({ status }: Approval) =>
  status !== ApprovalStatus.CANCELLED && status !== ApprovalStatus.REJECTED;

/** Every save sets `needsSync`. Sent without one, a form would replace what the office has answered since. */
const isOnlyOpened = ({ needsSync, submittedTime, completed }: FormResponse) =>
  needsSync === undefined && !submittedTime && !completed;

/**
 * The planning forms, the newest answer first. Those saved before the draft had a working copy, or dropped from it by a
 * merge, stand only in the documentation.
 */
export const gatherPresubmitResponses = (
  id: MissionId | null,
  result: Pick<MissionResult, 'formResponses'> | undefined,
  documentation: DocumentationState['missionResponses'],
): FormResponse[] => {
  const [unsent, sent] = partition(result?.formResponses[PRE_SUBMIT] ?? [], ({ needsSync }) => needsSync === true);
  const saved = documentation
    .filter(({ missionId }) => missionId === id)
    .flatMap(({ documentationResponses }) => documentationResponses.flatMap(({ formResponses }) => formResponses))
    .filter((response) => response.step === PRE_SUBMIT && !isOnlyOpened(response));
  return [...unsent, ...saved, ...sent];
};

const keyedTo = (response: FormResponse, type: 'MissionApproval' | 'AuthorityWorkflowVersion', id: number) => {
  const key = { requiringEntityType: type, requiringEntityId: id };
  return { ...response, ...key, localId: toLocalId(PRE_SUBMIT, key, response.formId) };
};

/** An authority's forms belong to its newest open approval, once there is one. */
export const toApprovalKey = (response: FormResponse, approvals: Approval[]): FormResponse => {
  const { requiringEntityType: type, requiringEntityId: entityId } = response;
  const earlier = type === 'MissionApproval' ? approvals.find(({ id }) => id === entityId) : undefined;
  if (earlier && isOpenApproval(earlier)) return response;
  const versionId = type === 'AuthorityWorkflowVersion' ? entityId : earlier?.authorityWorkflowVersionId;
  const approval = approvals.findLast((one) => isOpenApproval(one) && one.authorityWorkflowVersionId === versionId);
  return versionId && approval ? keyedTo(response, 'MissionApproval', approval.id) : response;
};

/**
 * The newest response to each form. Where their times do not tell, it is the first, and one given for the approval itself
 * before any that is moved to it.
 */
export const toApprovalKeys = (responses: FormResponse[], approvals: Approval[]): FormResponse[] => {
  const [kept, moved] = partition(responses, (response) => toApprovalKey(response, approvals) === response);
  const newest = new Map<string, FormResponse>();
  for (const response of [...kept, ...moved.map((one) => toApprovalKey(one, approvals))]) {
    const key = formResponseKey(response);
    const held = newest.get(key);
    if (!held || Date.parse(response.submittedTime ?? '') > Date.parse(held.submittedTime ?? ''))
      newest.set(key, response);
  }
  return [...newest.values()];
};

/** For a plan that goes on without these approvals: the first response to each form, theirs with their authorities again. */
export const toAuthorityKeys = (responses: FormResponse[], approvals: Approval[]): FormResponse[] => {
  const freed = toApprovalKeys(responses, approvals).flatMap((response) => {
    if (response.requiringEntityType !== 'MissionApproval') return response;
    const versionId = approvals.find(({ id }) => id === response.requiringEntityId)?.authorityWorkflowVersionId;
    return versionId ? keyedTo(response, 'AuthorityWorkflowVersion', versionId) : [];
  });
  return uniqBy(freed, formResponseKey);
};
