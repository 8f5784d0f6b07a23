import { AuthorisationTypes } from '@/core/constants/authorisations';
import { fullNameOf } from '@/core/general';
import { type DateFormats, formatOrgDate } from '@/core/orgDates';
import { AuthorisationStatus } from '@/features/airspace/types';
import type { AirspaceAuthorisation } from '@/features/airspaceAuthorisation/types';
import type { Authority, AuthorityType } from '@/features/planMission/types';
import type { MissionCrewDetails } from '../types';
import { findPilotInCommand } from './lookups';

// ---- approving authorities

type KnownAuthority = Authority & { authorityType: AuthorityType };
const isKnown = (authority: Authority | null | undefined): authority is KnownAuthority =>
  Boolean(authority?.authorityType && authority.organisation);

export const getAuthorityName = (authority: Authority | null | undefined): string =>
  isKnown(authority)
    ? `${authority.organisation.name}'s ${authority.authorityType.abbreviation ?? authority.authorityType.name}`
    : 'Authority Approval';

export const getAuthorityIdentifierAndDateRange = (
  authority: Authority | null | undefined,
  timeZone?: string,
  dateFormats?: Partial<DateFormats>,
): string => {
  if (!isKnown(authority)) return 'Not specified';
  const { identifier, authorityType, startDate, expiryDate } = authority;
  const label = identifier && authorityType.hasIdentifier ? `${authorityType.identifierLabel} ${identifier}` : '';
  const dates = expiryDate ? [startDate, expiryDate] : [startDate];
  return `${label} (${dates.map((date) => formatOrgDate(date, dateFormats, timeZone)).join(' - ')})`;
};

// ---- airspace authorisations

type Maybe<T> = T | null | undefined;

export const getAuthorityType = (authorisation: Maybe<Pick<AirspaceAuthorisation, 'authorisationType'>>) =>
  AuthorisationTypes.find(({ value }) => value === authorisation?.authorisationType);

const notRejected = (list: Maybe<AirspaceAuthorisation[]>) =>
  (list ?? []).filter(({ status }) => status !== AuthorisationStatus.REJECTED);

export const getHasAirspaceAuthorisation = (list: Maybe<AirspaceAuthorisation[]>): boolean =>
  notRejected(list).length > 0;

/** The authorisation that was updated last. Of two with the same time, the later one in the list counts. */
export const getLatestAirspaceAuthorisation = (list: Maybe<AirspaceAuthorisation[]>) =>
  notRejected(list).reduce<AirspaceAuthorisation | undefined>(
    (latest, one) => (latest && Date.parse(latest.updateTime) > Date.parse(one.updateTime) ? latest : one),
    undefined,
  );

export const getRPICName = (authorisation: Maybe<Pick<AirspaceAuthorisation, 'rpic'>>): string =>
  authorisation ? fullNameOf(authorisation.rpic) : '';

export const getAuthorisationRPA = (
  mission: Maybe<{ crafts?: { nickname?: string }[]; unlistedRpas?: { name?: string }[] }>,
): string => {
  if (mission?.crafts?.length) return mission.crafts[0]?.nickname ?? '';
  return mission?.unlistedRpas?.[0]?.name ?? '';
};

export const getAirspaceAuthorityCertificate = (
  authorisation: Maybe<Pick<AirspaceAuthorisation, 'operatorsCertificate'>>,
): string => {
  const { identifier, authorityType } = authorisation?.operatorsCertificate ?? {};
  const text = `${authorityType?.abbreviation ?? ''} ${authorityType?.identifierLabel ?? ''}: ${identifier ?? ''}`;
  return text === ' : ' ? '' : text;
};

// ---- crew

export const getRPIC = (crew: Maybe<MissionCrewDetails[]>): string => fullNameOf(findPilotInCommand(crew)?.person);
