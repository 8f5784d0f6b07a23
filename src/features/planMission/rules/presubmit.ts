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

/** Whether the approval still needs answers. Once it has ended, the authority's forms belong to its next approval. */
export const isOpenApproval = ({ status }: Approval) =>
  ![CANCELLED, REJECTED, REVISION_REQUIRED, REVOKED].includes(status);

const isUnsent = ({ needsSync, isSetAside }: FormResponse) => needsSync === true || isSetAside === true;

/** Whether the form was opened but never saved: every save sets `needsSync`. */
const isOnlyOpened = ({ needsSync, submittedTime, completed }: FormResponse) =>
  needsSync === undefined && !submittedTime && !completed;

/** The planning answers that were saved on this device. */
export const listSavedResponses = (id: MissionId | null, documentation: DocumentationState['missionResponses']) =>
  documentation
    .filter(({ missionId }) => missionId === id)
    .flatMap(({ documentationResponses }) => documentationResponses.flatMap(({ formResponses }) => formResponses))
    .filter((response) => response.step === PRE_SUBMIT && !isOnlyOpened(response));

/**
 * The answers to the planning forms, unsent ones first. An answer that was saved before the draft had a working copy
 * is only in the documentation until it is sent. Answers that the server has are taken from the working copy alone,
 * which follows the server.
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

/** Files an answer under the newest open approval of its authority, or under the authority itself if there is none. */
export const toApprovalKey = (response: FormResponse, approvals: Approval[]): FormResponse => {
  const { requiringEntityType: type, requiringEntityId: entityId } = response;
  const earlier = type === 'MissionApproval' ? approvals.find(({ id }) => id === entityId) : undefined;
  if (earlier && isOpenApproval(earlier)) return response;
  const versionId = type === 'AuthorityWorkflowVersion' ? entityId : earlier?.authorityWorkflowVersionId;
  const approval = approvals.findLast((one) => isOpenApproval(one) && one.authorityWorkflowVersionId === versionId);
  if (versionId && approval) return keyedTo(response, 'MissionApproval', approval.id);
  return versionId && earlier ? keyedTo(response, 'AuthorityWorkflowVersion', versionId) : response;
};

/** Whether an answer is newer than the `held` one. An unsent one always stays: its time comes from another clock. */
const isNewer = (response: FormResponse, held: FormResponse) =>
  !isUnsent(held) && Date.parse(response.submittedTime ?? '') > Date.parse(held.submittedTime ?? '');

/**
 * The newest response to each form. That is the first one, because each save puts its response in front. If several
 * are moved to the same approval, an unsent one wins, then the latest, then the one that was given for that approval.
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

/**
 * The newest response to each form, for a plan that goes on without these approvals. Responses to an approval are
 * filed under its authority again.
 */
export const toAuthorityKeys = (responses: FormResponse[], approvals: Approval[]): FormResponse[] => {
  const freed = toApprovalKeys(responses, approvals).flatMap((response) => {
    if (response.requiringEntityType !== 'MissionApproval') return response;
    const versionId = approvals.find(({ id }) => id === response.requiringEntityId)?.authorityWorkflowVersionId;
    return versionId ? keyedTo(response, 'AuthorityWorkflowVersion', versionId) : [];
  });
  return uniqBy(freed, formResponseKey);
};

/**
 * Files the draft's answers so that the present forms find them, also after an authority has sent the plan back. The
 * answers are added as they were given and by authority as well, because the documentation on the device may be older
 * or newer than its approvals.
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

/**
 * Whether the answer is for an authority that has been asked for an approval. It still needs the answer if the office
 * has chosen another workflow since.
 */
const isOfAskedAuthority = (
  { requiringEntityType: type, requiringEntityId: id }: FormResponse,
  approvals: Approval[],
) => type === 'AuthorityWorkflowVersion' && approvals.some((one) => one.authorityWorkflowVersionId === id);

/**
 * Separates the answers that the plan's workflow asks for from those that only another workflow does. The server might
 * refuse a draft with the latter. Unsent ones are set aside until that workflow is chosen again.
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
