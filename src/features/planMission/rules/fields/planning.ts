import { SECONDS_IN_AN_HOUR } from '@/core/constants/missions';
import { timeZonePickerItems } from '../constants';
import { secondToHourMinute } from '../duration';
import type { ChoiceItem } from './rows';

/** The device's zone, and that of the place once its airspace has been checked for the draft. */
export const getTimeZoneItems = (ruleset: string | undefined, checkpointZone: string | undefined): ChoiceItem[] =>
  ruleset && checkpointZone && timeZonePickerItems.every(({ label }) => label !== checkpointZone)
    ? [...timeZonePickerItems, { id: 2, label: checkpointZone }]
    : timeZonePickerItems;

/** The whole number at the start of the text; null without one. */
export const readWholeNumber = (text: string): number | null => {
  const number = Number.parseInt(text, 10);
  return Number.isNaN(number) ? null : number;
};

export const formatDuration = (seconds: number) => {
  const { hour, minute } = secondToHourMinute(seconds);
  return `${hour} h ${minute} m`;
};

/** The seconds after one of the two inputs has been typed in; the other keeps its value. */
export const editDuration = (seconds: number, part: 'hour' | 'minute', text: string) => {
  const parts = secondToHourMinute(seconds);
  parts[part] = readWholeNumber(text) ?? 0;
  return parts.hour * SECONDS_IN_AN_HOUR + parts.minute * 60;
};
