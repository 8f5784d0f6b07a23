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

const isUnsent = ({ needsSync }: FormResponse) => needsSync === true;

/** Every save sets `needsSync`. */
const isOnlyOpened = ({ needsSync, submittedTime, completed }: FormResponse) =>
  needsSync === undefined && !submittedTime && !completed;

/** What was saved on this device, as it was saved. */
export const listSavedResponses = (id: MissionId | null, documentation: DocumentationState['missionResponses']) =>
  documentation
    .filter(({ missionId }) => missionId === id)
    .flatMap(({ documentationResponses }) => documentationResponses.flatMap(({ formResponses }) => formResponses))
    .filter((response) => response.step === PRE_SUBMIT && !isOnlyOpened(response));

/**
 * The planning forms, those that wait to be sent first: an answer saved before the draft had a working copy waits in the
 * documentation alone. What the server has accepted is the server's, which only the working copy follows.
 */
export const gatherPresubmitResponses = (
  id: MissionId | null,
  result: Pick<MissionResult, 'formResponses'> | undefined,
  documentation: DocumentationState['missionResponses'],
): FormResponse[] => {
  const [unsent, accepted] = partition(result?.formResponses[PRE_SUBMIT] ?? [], isUnsent);
  return [...unsent, ...listSavedResponses(id, documentation).filter(isUnsent), ...accepted];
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

/** Only the server's answers have their times from one clock. */
const isNewer = (response: FormResponse, held: FormResponse) =>
  !isUnsent(held) && Date.parse(response.submittedTime ?? '') > Date.parse(held.submittedTime ?? '');

/**
 * The newest response to each form. That is the first, since each save puts its own in front. Where some are moved to the
 * same approval, unsent ones come first, then the later, then the one that was given for the approval itself.
 */
export const toApprovalKeys = (responses: FormResponse[], approvals: Approval[]): FormResponse[] => {
  const [unsent, accepted] = partition(uniqBy(responses, formResponseKey), isUnsent);
  const [kept, moved] = partition(accepted, (response) => toApprovalKey(response, approvals) === response);
  const newest = new Map<string, FormResponse>();
  for (const given of [...unsent, ...kept, ...moved]) {
    const response = toApprovalKey(given, approvals);
    const key = formResponseKey(response);
    const held = newest.get(key);
    if (!held || isNewer(response, held)) newest.set(key, response);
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
