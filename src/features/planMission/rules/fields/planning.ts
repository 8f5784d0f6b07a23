import { compact, uniq } from 'es-toolkit';
import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { timeZonePickerItems } from '../constants';
import { secondToHourMinute } from '../duration';
import type { ChoiceItem } from './rows';

/**
 * The device's time zone, that of the planned place once its airspace has been checked for the draft, and those that
 * the plan has and had, so that the crew can take back a choice.
 */
export const getTimeZoneItems = (
  ruleset: string | undefined,
  checkpointZone: string | undefined,
  ...ofPlan: (string | null | undefined)[]
): ChoiceItem[] => {
  const ofDevice = timeZonePickerItems.map(({ label }) => label);
  const zones = uniq(compact([...ofDevice, ruleset && checkpointZone, ...ofPlan]));
  return zones.map((label, index) => ({ id: index + 1, label }));
};

export const formatDuration = (seconds: number) => {
  const { hour, minute } = secondToHourMinute(seconds);
  return `${hour} h ${minute} m`;
};

/** The duration in seconds after its hours or minutes have been edited. */
export const editDuration = (seconds: number, part: 'hour' | 'minute', value: number) => {
  const parts = secondToHourMinute(seconds);
  parts[part] = value;
  return parts.hour * SECONDS_IN_AN_HOUR + parts.minute * 60;
};
