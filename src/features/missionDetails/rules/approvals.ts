import type { Approval, DisplayableMission } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';

export const formatHeight = (feet: number | null | undefined) =>
  feet === null || feet === undefined ? 'Not specified' : `${feet} ft`;

export const findApprovingAuthority = (
  { missionWorkflowVersion: workflow }: Pick<DisplayableMission, 'missionWorkflowVersion'>,
  { authorityId }: Pick<Approval, 'authorityId'>,
) =>
  [workflow?.delegatedAuthority, ...(workflow?.additionalAuthorities ?? [])].find(
    (authority) => authority?.id === authorityId,
  );

/** Checks the status too: an approval that the office has changed may still contain who accepted it before. */
export const isAcceptedOnServer = (approval: Approval | null) =>
  approval?.status === ApprovalStatus.ACCEPTED && Boolean(approval.acceptedBy && approval.acceptTime);
