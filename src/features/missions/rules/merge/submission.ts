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

/** Whoever knows only the `earlier` copy does not know that the plan lies before its approvers, or has passed them. */
export const isSubmittedSince = ({ latestApproval: known }: Copy, { latestApproval: present }: Copy): boolean =>
  Boolean(present && isSubmitted(present) && !(known?.id === present.id && isSubmitted(known)));

export const isBeingReviewed = ({ latestApproval }: Copy) => latestApproval?.status === BEING_REVIEWED;

/** A plan is not changed while its approvers read it, nor by whoever knows only the copy from before its submission. */
export const isClosedToEdits = (present: Copy, known = present): boolean =>
  isBeingReviewed(present) || isSubmittedSince(known, present);

/** A draft with nothing but what the server has accepted of it. */
export const withoutEdits = <R extends MissionResult>(draft: R): R => ({
  ...asSent(draft),
  formResponses: mapValues(draft.formResponses, (list) => list?.filter(({ needsSync }) => !needsSync)),
  submittedElsewhere: undefined,
  cutOffDraft: undefined,
});

/** Whoever goes on with a draft after an attempt to delete it wants to keep it. */
export const afterEdit = ({ requestedEnd }: MissionResult): MissionResult['requestedEnd'] =>
  requestedEnd === 'removal' ? undefined : requestedEnd;

/** Others have made the mission ready, or ended it. A start that was asked for here may only have lost its reply. */
export const isPlanningOver = ({ status, requestedEnd }: Pick<MissionResult, 'status' | 'requestedEnd'>): boolean =>
  requestedEnd === 'start' ? hasMissionEnded(status) : isPastDraft(status);

/** An edited draft whose planning the server's copy tells to be over. */
export const isCutOffDraft = ({ status }: Pick<MissionResult, 'status'>, draft: MissionResult): boolean =>
  draft.dirty && draft.status === MissionStatus.DRAFT && isPlanningOver({ ...draft, status });

const holdsMore = (draft: MissionResult, present: MissionResult) =>
  listDifferences(present, applyEdits(present, draft, getUnsentPlanFields(draft))).length > 0 ||
  Object.values(draft.formResponses).some((list) => list?.some(({ needsSync }) => needsSync));

/** The mission is planned again, and its edits wait as those of any draft. */
const resumeEdits = <R extends MissionResult>(draft: R, held: MissionResult): R => ({
  ...keepUnsentEdits(draft, held),
  formResponses: joinAnswers(filterFormResponsesForSync(held.formResponses), draft.formResponses),
  dirty: true,
  cutOffDraft: undefined,
});

/**
 * No edit of a draft goes out, or is lost, without the user once another has submitted the draft, made it ready or ended
 * it: only until then was it the crew's to change.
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

/** What the crew goes on editing in a plan that was open when others made its mission ready, or ended it. */
export const toCutOffDraft = (result: MissionResult): MissionResult =>
  result.cutOffDraft ?? { ...result, status: MissionStatus.DRAFT, dirty: false };
