import { appColors } from '@/core/palette';
import { ApprovalStatus } from '../types';

type ApprovalSettings = {
  status: string;
  /** Absent if the bar has no colour of its own. */
  statusBarColor?: string;
  commsBackgroundColor: string;
  draftTextColor: string;
};

const draft: ApprovalSettings = {
  status: 'DRAFT',
  commsBackgroundColor: '#7D7C82',
  draftTextColor: appColors.separatingLine,
};
const waiting = { commsBackgroundColor: '#FFCA49', draftTextColor: '#FBE5AC' };
const granted = {
  statusBarColor: appColors.approvedGreen,
  commsBackgroundColor: 'rgba(120, 242, 147, 0.4)',
  draftTextColor: appColors.white,
};

/** How a mission's approval is shown; DEFAULT is for a mission without one. */
export const MISSION_APPROVAL_SETTINGS: Record<ApprovalStatus | 'DEFAULT', ApprovalSettings> = {
  DEFAULT: draft,
  [ApprovalStatus.CANCELLED]: draft,
  [ApprovalStatus.DRAFT]: draft,
  [ApprovalStatus.REVOKED]: { ...draft, status: 'REVOKED' },
  [ApprovalStatus.PENDING]: { ...waiting, status: 'SUBMITTED', statusBarColor: appColors.approvalAmber },
  [ApprovalStatus.REJECTED]: { ...waiting, status: 'NOT APPROVED', statusBarColor: appColors.approvalOrange },
  [ApprovalStatus.APPROVED]: { ...granted, status: 'APPROVED' },
  [ApprovalStatus.ACCEPTED]: { ...granted, status: 'ACCEPTED' },
  [ApprovalStatus.BEING_REVIEWED]: { ...waiting, status: 'BEING REVIEWED', statusBarColor: appColors.approvalAmber },
  [ApprovalStatus.REVISION_REQUIRED]: {
    ...waiting,
    status: 'REVISION REQUIRED',
    statusBarColor: appColors.approvalOrange,
  },
};
