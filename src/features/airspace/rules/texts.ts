import dayjs from 'dayjs';
import { type DateFormats, formatOrgDateTime, type Instant } from '@/core/orgDates';
import { FlightStatus } from '../types';

type Check = {
  status?: FlightStatus | null;
  jurisdictionName?: string | null;
  rulesetName?: string | null;
  notSupported?: boolean;
};

/** The reason why there is no verdict; undefined if there is one. */
export const getAirspaceCheckMessage = ({ status, jurisdictionName, rulesetName, notSupported }: Check) => {
  const place = `the jurisdiction of ${jurisdictionName?.trim() ?? ''}`;
  const ruleset = `ruleset ${rulesetName?.trim() ?? ''}`;
  const message = (where: string, what: string) => `Airspace check not available in ${where} for ${what}`;
  if (!notSupported) return status === FlightStatus.NOT_RUN ? message(place, ruleset) : undefined;
  if (!jurisdictionName && !rulesetName) return 'Airspace Check Not Available';
  return message(jurisdictionName ? place : 'this jurisdiction', rulesetName ? ruleset : 'this ruleset');
};

const STATE_TEXTS: { [state: string]: string } = { ACTIVATED: 'ACTIVE', DEACTIVATED: 'INACTIVE' };

export const getStateText = (state?: string | null): string | undefined => STATE_TEXTS[state ?? ''];

export const calcTime = (start: Instant, end: Instant, timeZone?: string | null, formats?: Partial<DateFormats>) => {
  const inZone = (zone: string) => ({
    startTime: formatOrgDateTime(start, formats, zone),
    endTime: formatOrgDateTime(end, formats, zone),
  });
  return { local: timeZone ? inZone(timeZone) : undefined, utc: inZone('UTC') };
};

/** The instant for the date picker, which gets the time zone separately. */
export const toDatePickerFormatValue = (_timeZone?: string | null, time?: Instant): Date =>
  dayjs.utc(time ?? undefined).toDate();

/** Turns the first HTML link of a checker's announcement into a markdown link that shows its address. */
export const getMarkedDownFromRecord = (text: string): string =>
  text.replace(/<a href="([^"]*)"[\s\S]*?<\/a>/, (_, url) => `[${url}](${url})`);
