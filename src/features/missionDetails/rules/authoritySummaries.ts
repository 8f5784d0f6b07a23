import type { StoredAttachment } from '@/features/attachments/types';
import type { DisplayableMission } from '@/features/missions/types';
import type { Authority } from '@/features/planMission/types';

export type AuthoritySummary = {
  id: number;
  name: string;
  startDate: string;
  /** Empty when it has none. */
  expiryDate: string;
  identifierName: string;
  isPrimary: boolean;
  files: StoredAttachment[];
};

type Files = readonly StoredAttachment[];

const summarise = (authority: Authority, attachments: Files, isPrimary: boolean): AuthoritySummary => ({
  id: authority.id,
  name: authority.authorityType?.name ?? '',
  startDate: authority.startDate,
  expiryDate: authority.expiryDate ?? '',
  identifierName: `${authority.authorityType?.identifierLabel ?? ''} ${authority.identifier ?? ''}`.trim(),
  isPrimary,
  // The user's own authorities are in the same list, and are numbered apart.
  files: attachments.filter(({ entityType, entityId }) => entityType !== 'UserAuthority' && entityId === authority.id),
});

export const buildPrimaryAuthority = (mission: DisplayableMission, attachments: Files) => {
  const authority = mission.missionWorkflowVersion?.delegatedAuthority;
  return authority ? summarise(authority, attachments, true) : undefined;
};

export const buildAdditionalAuthorities = (authorities: readonly Authority[] | null | undefined, attachments: Files) =>
  (authorities ?? []).map((authority) => summarise(authority, attachments, false));

/** One that both the workflow and the mission name is there twice. */
export const summariseAuthorities = (mission: DisplayableMission, attachments: Files): AuthoritySummary[] =>
  [
    buildPrimaryAuthority(mission, attachments) ?? [],
    buildAdditionalAuthorities(mission.missionWorkflowVersion?.additionalAuthorities, attachments),
    buildAdditionalAuthorities(mission.additionalAuthorities, attachments),
  ].flat();

/** The dates stand as the server wrote them. */
export const getPrimaryAuthority = ({ organisation, authorityType, identifier, startDate, expiryDate }: Authority) => {
  const title = [authorityType?.abbreviation, authorityType?.identifierLabel, identifier].join(' ');
  return `${organisation?.name ?? ''}'s ${title}\n(${startDate ?? ''} - ${expiryDate ?? ''})`;
};

/** A file of an authority holds that authority's id as its description. */
export const findFilesByDescription = (attachments: Files, authorityId: number) =>
  attachments.filter(({ description }) => Number.parseInt(description ?? '', 10) === authorityId);
