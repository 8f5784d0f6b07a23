import dayjs from 'dayjs';
import { pick } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import { getMarkedDownFromRecord } from '@/features/airspace/rules/texts';
import { AuthorisationStatus, AuthorisationType } from '@/features/airspace/types';
import { getAuthorityType } from '@/features/missions/rules/authorities';
import type { AirspaceAuthorisation } from '../types';

export const getConditionsText = ({ conditionList }: AirspaceAuthorisation): string =>
  entriesOf(conditionList)
    .map((condition) => `${getMarkedDownFromRecord(String(condition))}\n\n`)
    .join('');

/**
 * Whether the time is within the authorised times, including both ends. False without a time zone or with a time
 * missing.
 */
export const checkIfInSchedule = (
  { startTime, endTime }: AirspaceAuthorisation,
  timeZone?: string,
  now = Date.now(),
): boolean =>
  Boolean(timeZone) && dayjs.utc(startTime ?? null).valueOf() <= now && now <= dayjs.utc(endTime ?? null).valueOf();

const { CANCELLED, COMPLETED, PENDING, REJECTED } = AuthorisationStatus;
const NOT_IN_FORCE: AuthorisationStatus[] = [CANCELLED, COMPLETED, PENDING, REJECTED];

/**
 * The authorisation as the pilot has read it, with its current status and times. Cancelled if the mission no longer
 * has it.
 */
export const withCurrentState = (
  read: AirspaceAuthorisation,
  list: (AirspaceAuthorisation | null)[] | null | undefined,
): AirspaceAuthorisation => {
  const current = entriesOf(list).find(({ id }) => id === read.id);
  return { ...read, ...(current ? pick(current, ['status', 'startTime', 'endTime']) : { status: CANCELLED }) };
};

/** Whether the pilot may fly now. A pending, rejected, cancelled or completed authorisation never permits a flight. */
export const getVerdict = (authorisation: AirspaceAuthorisation, timeZone?: string, now?: number) => {
  if (!checkIfInSchedule(authorisation, timeZone, now)) return { text: ' Outside Authorised Time', mayFly: false };
  if (NOT_IN_FORCE.includes(authorisation.status)) return { text: ` ${authorisation.status}`, mayFly: false };
  return { text: ' Good to Fly', mayFly: true };
};

const TAGS = {
  [AuthorisationStatus.APPROVED]: 'approvedDeclared',
  [AuthorisationStatus.DECLARED]: 'approvedDeclared',
  [AuthorisationStatus.PROVISIONAL]: 'provisional',
  [AuthorisationStatus.CANCELLED]: 'cancelled',
  [AuthorisationStatus.COMPLETED]: 'completed',
  [AuthorisationStatus.PENDING]: 'pending',
  [AuthorisationStatus.REJECTED]: undefined,
} as const;

const getAuthorityTag = (authorisation: AirspaceAuthorisation): string | undefined => {
  const tag = TAGS[authorisation.status];
  const isCasa = authorisation.authorisationType === AuthorisationType.AUS_CASA_AUTHORISATION;
  return tag && getAuthorityType(authorisation)?.tag[isCasa && tag === 'approvedDeclared' ? 'default' : tag];
};

export const getAuthorityLabel = (authorisation: AirspaceAuthorisation): string => {
  const id = String(authorisation.id);
  return (getAuthorityTag(authorisation) || id).replace('{{ approvedId }}', () => id);
};
