import { ApprovalStatus } from '@/features/planMission/types';
import { type Approval, type MissionResult, MissionStatus } from '../../types';

const { PENDING, BEING_REVIEWED, APPROVED, ACCEPTED } = ApprovalStatus;

type Copy = { latestApproval?: Approval | null };

const isSubmitted = ({ status }: Approval) => [PENDING, BEING_REVIEWED, APPROVED, ACCEPTED].includes(status);

/** Whoever knows only the `earlier` copy does not know that the plan lies before its approvers, or has passed them. */
export const isSubmittedSince = ({ latestApproval: known }: Copy, { latestApproval: present }: Copy): boolean =>
  Boolean(present && isSubmitted(present) && !(known?.id === present.id && isSubmitted(known)));

/** Holds back the edits of a draft that were made before its submission was known here. */
export const holdBackEdits = <R extends MissionResult>(before: R, after: R): R =>
  after.dirty && after.status === MissionStatus.DRAFT && isSubmittedSince(before, after)
    ? { ...after, submittedElsewhere: 'untold' }
    : after;
