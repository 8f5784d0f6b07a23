import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { timeZonePickerItems } from '../constants';
import { secondToHourMinute } from '../duration';
import type { ChoiceItem } from './rows';

/** The device's time zone, and that of the planned place once its airspace has been checked for the draft. */
export const getTimeZoneItems = (ruleset: string | undefined, checkpointZone: string | undefined): ChoiceItem[] =>
  ruleset && checkpointZone && timeZonePickerItems.every(({ label }) => label !== checkpointZone)
    ? [...timeZonePickerItems, { id: 2, label: checkpointZone }]
    : timeZonePickerItems;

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
