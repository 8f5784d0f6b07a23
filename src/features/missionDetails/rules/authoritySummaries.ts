import type { StoredAttachment } from '@/features/attachments/types';
import type { DisplayableMission } from '@/features/missions/types';
import type { Authority } from '@/features/planMission/types';

export type AuthoritySummary = {
  id: number;
  name: string;
  startDate: string;
  /** Empty if the authority does not expire. */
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
  // The list also contains files of the user's own authorities. Those have separate ids, which may be the same.
  files: attachments.filter(({ entityType, entityId }) => entityType !== 'UserAuthority' && entityId === authority.id),
});

export const buildPrimaryAuthority = (mission: DisplayableMission, attachments: Files) => {
  const authority = mission.missionWorkflowVersion?.delegatedAuthority;
  return authority ? summarise(authority, attachments, true) : undefined;
};

export const buildAdditionalAuthorities = (authorities: readonly Authority[] | null | undefined, attachments: Files) =>
  (authorities ?? []).map((authority) => summarise(authority, attachments, false));

/** All authorities of a mission. An authority that is named by the workflow and by the mission is listed twice. */
export const summariseAuthorities = (mission: DisplayableMission, attachments: Files): AuthoritySummary[] =>
  [
    buildPrimaryAuthority(mission, attachments) ?? [],
    buildAdditionalAuthorities(mission.missionWorkflowVersion?.additionalAuthorities, attachments),
    buildAdditionalAuthorities(mission.additionalAuthorities, attachments),
  ].flat();

/** A description of the authority. Dates are shown as the server sent them. */
export const getPrimaryAuthority = ({ organisation, authorityType, identifier, startDate, expiryDate }: Authority) => {
  const title = [authorityType?.abbreviation, authorityType?.identifierLabel, identifier].join(' ');
  return `${organisation?.name ?? ''}'s ${title}\n(${startDate ?? ''} - ${expiryDate ?? ''})`;
};

/** Finds the files of an authority, which have the authority's id as their description. */
export const findFilesByDescription = (attachments: Files, authorityId: number) =>
  attachments.filter(({ description }) => Number.parseInt(description ?? '', 10) === authorityId);
