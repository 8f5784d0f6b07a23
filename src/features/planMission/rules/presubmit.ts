import { partition, uniqBy } from 'es-toolkit';
import { toLocalId } from '@/features/documentation/rules/unsentAnswers';
import type { DocumentationState, FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { Approval, MissionId, MissionResult } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import { ApprovalStatus } from '../types';

export const PRE_SUBMIT = WorkflowStep.WFS_PRE_SUBMIT;

const { CANCELLED, REJECTED, REVISION_REQUIRED, REVOKED } = ApprovalStatus;

/** Of any other the server asks nothing more: the authority's forms belong to its next approval. */
export const isOpenApproval = ({ status }: Approval) =>
  ![CANCELLED, REJECTED, REVISION_REQUIRED, REVOKED].includes(status);

const isUnsent = ({ needsSync, isSetAside }: FormResponse) => needsSync === true || isSetAside === true;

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

/** An authority's forms belong to its newest open approval; while there is none, to the authority itself. */
export const toApprovalKey = (response: FormResponse, approvals: Approval[]): FormResponse => {
  const { requiringEntityType: type, requiringEntityId: entityId } = response;
  const earlier = type === 'MissionApproval' ? approvals.find(({ id }) => id === entityId) : undefined;
  if (earlier && isOpenApproval(earlier)) return response;
  const versionId = type === 'AuthorityWorkflowVersion' ? entityId : earlier?.authorityWorkflowVersionId;
  const approval = approvals.findLast((one) => isOpenApproval(one) && one.authorityWorkflowVersionId === versionId);
  if (versionId && approval) return keyedTo(response, 'MissionApproval', approval.id);
  return versionId && earlier ? keyedTo(response, 'AuthorityWorkflowVersion', versionId) : response;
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

/**
 * First the draft's answers by the keys of the forms that are asked for now: the crew goes on with what an authority has sent
 * back. Then all as they were given, and by their authorities: the documentation may be older than an approval, or newer than
 * what is known here of its end.
 */
export const toPresentKeys = (answers: FormResponsesByStep, approvals: Approval[]): FormResponsesByStep => {
  const given = answers[PRE_SUBMIT] ?? [];
  const planning = [...toApprovalKeys(given, approvals), ...given, ...toAuthorityKeys(given, approvals)];
  return { ...answers, [PRE_SUBMIT]: planning };
};

const asksFor = (workflow: WorkflowRequiredDocumentation, { localId }: FormResponse) =>
  [workflow.missionRequiredDocumentation, ...Object.values(workflow.rpaTypeWorkflowVersionMap ?? {})].some((steps) =>
    steps?.[PRE_SUBMIT]?.forms?.some((form) => form?.entity?.localId === localId),
  );

/** An authority that has been asked goes on asking, also where the office has chosen another workflow since. */
const isOfAskedAuthority = (
  { requiringEntityType: type, requiringEntityId: id }: FormResponse,
  approvals: Approval[],
) => type === 'AuthorityWorkflowVersion' && approvals.some((one) => one.authorityWorkflowVersionId === id);

/**
 * Parts the answers that the plan's workflow asks for from those that only another workflow does. The server might refuse a draft
 * for the latter. Unsent ones are set aside until that workflow is chosen again.
 */
export const splitByWorkflow = (
  responses: FormResponse[],
  workflowVersionId: number | null | undefined,
  downloaded: WorkflowRequiredDocumentation[],
  approvals: Approval[] = [],
): { asked: FormResponse[]; others: FormResponse[] } => {
  const present = downloaded.find((workflow) => workflow.workflowVersionId === workflowVersionId);
  const [others, asked] = partition(responses, (response) =>
    Boolean(
      present &&
        !isOfAskedAuthority(response, approvals) &&
        !asksFor(present, response) &&
        downloaded.some((workflow) => asksFor(workflow, response)),
    ),
  );
  return {
    asked: asked.map(({ isSetAside, ...response }) => (isSetAside ? { ...response, needsSync: true } : response)),
    others: others.map((response) =>
      isUnsent(response) ? { ...response, needsSync: false, isSetAside: true } : response,
    ),
  };
};
