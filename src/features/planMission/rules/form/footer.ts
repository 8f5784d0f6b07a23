import { isServerId } from '@/features/missions/rules/ids';
import { ApprovalStatus, type NewMissionDetails } from '../../types';

export const isDraftSubmitted = (status: ApprovalStatus | undefined) => status === ApprovalStatus.PENDING;

export const opensLocked = (status: ApprovalStatus | undefined) =>
  isDraftSubmitted(status) || status === ApprovalStatus.BEING_REVIEWED;

export const getMainButtonLabel = (requiresApproval: boolean, status: ApprovalStatus | undefined) => {
  if (!requiresApproval) return 'Fly';
  return isDraftSubmitted(status) ? 'Submitted' : 'Submit';
};

export type Removal = 'delete' | 'cancel';

export const getRemoval = (
  missionId: NewMissionDetails['missionId'],
  allowed: { canDelete?: boolean; canCancel?: boolean } | null | undefined,
): Removal | null => {
  if (!isServerId(missionId) || allowed?.canDelete) return 'delete';
  return allowed?.canCancel ? 'cancel' : null;
};

export const isOverdue = (draft: Pick<NewMissionDetails, 'missionDate' | 'missionEstimatedTime'>, now: number) =>
  now > Date.parse(draft.missionDate) + (draft.missionEstimatedTime || 0) * 1000;

type SaveFacts = { isConnected: boolean; isLocked: boolean; status?: ApprovalStatus; name: string | null };

export const getNotamSaveDisabledReason = ({ isConnected, isLocked, status, name }: SaveFacts) => {
  if (!isConnected) return 'Connect to the internet to save the mission.';
  if (isDraftSubmitted(status) || isLocked) return 'This mission can no longer be changed.';
  return name ? null : 'Name the mission before saving.';
};

type BackFacts = {
  hasPlanningDetails: boolean;
  isSaving: boolean;
  isLocked: boolean;
  status?: ApprovalStatus;
  /** The device holds edits that are only sent if the user saves them. */
  areEditsHeldBack?: boolean;
};

/** Decides what the back button does with the open plan. */
export const getBackStep = ({ hasPlanningDetails, isSaving, isLocked, status, areEditsHeldBack }: BackFacts) => {
  if (!hasPlanningDetails) return 'leave';
  if (isSaving) return 'stay';
  if (isLocked) return 'leave';
  return isDraftSubmitted(status) || areEditsHeldBack ? 'ask' : 'save';
};
