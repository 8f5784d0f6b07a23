import type { Approval, DisplayableMission } from '@/features/missions/types';

export const formatHeight = (feet: number | null | undefined) =>
  feet === null || feet === undefined ? 'Not specified' : `${feet} ft`;

export const findApprovingAuthority = (
  { missionWorkflowVersion: workflow }: Pick<DisplayableMission, 'missionWorkflowVersion'>,
  { authorityId }: Pick<Approval, 'authorityId'>,
) =>
  [workflow?.delegatedAuthority, ...(workflow?.additionalAuthorities ?? [])].find(
    (authority) => authority?.id === authorityId,
  );

export const isAcceptedOnServer = (approval: Approval | null) => Boolean(approval?.acceptedBy && approval.acceptTime);
