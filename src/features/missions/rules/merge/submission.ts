import { mapValues } from 'es-toolkit';
import { filterFormResponsesForSync, joinAnswers } from '@/features/documentation/rules/unsentAnswers';
import {
  applyEdits,
  getUnsentPlanFields,
  keepUnsentEdits,
  listDifferences,
} from '@/features/planMission/rules/storedPlan';
import { ApprovalStatus } from '@/features/planMission/types';
import { type Approval, type MissionResult, MissionStatus } from '../../types';
import { hasMissionEnded, isPastDraft } from '../status';
import { asSent } from './ownEnd';

const { PENDING, BEING_REVIEWED, APPROVED, ACCEPTED } = ApprovalStatus;

type Copy = { latestApproval?: Approval | null };

const isSubmitted = ({ status }: Approval) => [PENDING, BEING_REVIEWED, APPROVED, ACCEPTED].includes(status);

/** Whether the plan has been submitted for approval since the first of the two copies. */
export const isSubmittedSince = ({ latestApproval: known }: Copy, { latestApproval: present }: Copy): boolean =>
  Boolean(present && isSubmitted(present) && !(known?.id === present.id && isSubmitted(known)));

export const isBeingReviewed = ({ latestApproval }: Copy) => latestApproval?.status === BEING_REVIEWED;

/** Whether the plan can't be edited: its approvers are reading it, or it was submitted after the `known` copy. */
export const isClosedToEdits = (present: Copy, known = present): boolean =>
  isBeingReviewed(present) || isSubmittedSince(known, present);

/** The draft with nothing left to send, so that the server's copy replaces it. */
export const asReplaceable = <R extends MissionResult>(draft: R): R => ({
  ...asSent(draft),
  formResponses: mapValues(draft.formResponses, (list) => list?.filter(({ needsSync }) => !needsSync)),
  submittedElsewhere: undefined,
  cutOffDraft: undefined,
});

/** An edit after an attempt to delete the draft shows that the crew wants to keep it. */
export const afterEdit = ({ requestedEnd }: MissionResult): MissionResult['requestedEnd'] =>
  requestedEnd === 'removal' ? undefined : requestedEnd;

/**
 * Whether others have ended the planning: the mission is ready, or it has ended. If this device has asked for the
 * start itself, a ready mission is its own work, and only an end counts.
 */
export const isPlanningOver = ({ status, requestedEnd }: Pick<MissionResult, 'status' | 'requestedEnd'>): boolean =>
  requestedEnd === 'start' ? hasMissionEnded(status) : isPastDraft(status);

/** Whether a draft has unsent edits while the server's copy says that the planning is over. */
export const isCutOffDraft = ({ status }: Pick<MissionResult, 'status'>, draft: MissionResult): boolean =>
  draft.dirty && draft.status === MissionStatus.DRAFT && isPlanningOver({ ...draft, status });

const holdsMore = (draft: MissionResult, present: MissionResult) =>
  listDifferences(present, applyEdits(present, draft, getUnsentPlanFields(draft))).length > 0 ||
  Object.values(draft.formResponses).some((list) => list?.some(({ needsSync }) => needsSync));

/**
 * Puts the edits that were set aside back into the draft, because the office has taken the mission back into planning.
 */
const resumeEdits = <R extends MissionResult>(draft: R, held: MissionResult): R => ({
  ...keepUnsentEdits(draft, held),
  formResponses: joinAnswers(filterFormResponsesForSync(held.formResponses), draft.formResponses),
  dirty: true,
  cutOffDraft: undefined,
});

/**
 * Holds back the crew's edits if others have submitted the draft, made it ready or ended it. They are neither sent nor
 * lost before the user decides.
 */
export const holdBackEdits = <R extends MissionResult>(before: MissionResult, after: R): R => {
  if (isCutOffDraft(after, before))
    return before.requestedEnd !== 'removal' && holdsMore(before, after) ? { ...after, cutOffDraft: before } : after;
  if (after.cutOffDraft && after.status === MissionStatus.DRAFT)
    return holdBackEdits(after.cutOffDraft, resumeEdits(after, after.cutOffDraft));
  const isNews = isSubmittedSince(before, after) || (isBeingReviewed(after) && !after.submittedElsewhere);
  return after.dirty && after.status === MissionStatus.DRAFT && isNews
    ? { ...after, submittedElsewhere: 'untold' }
    : after;
};

/** The draft that the crew goes on editing if the plan was open when others made its mission ready or ended it. */
export const toCutOffDraft = (result: MissionResult): MissionResult =>
  result.cutOffDraft ?? { ...result, status: MissionStatus.DRAFT, dirty: false };
