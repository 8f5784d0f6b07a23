import { randomId } from '@/platform/randomId';
import type { SortieDetails, UnlistedPilot } from '../types';

/** @public Whether the text contains a letter. The pickers accept any name that is not blank. */
export const isValidInput = (text?: string | null): boolean => /[a-z]/.test(text?.toLowerCase() ?? '');

/** Creates an unlisted pilot. The first name is the text before the first space. */
export const identifyUnlistedPilotName = (name: string): UnlistedPilot => {
  const [firstName = '', ...rest] = name.split(' ');
  return { firstName, lastName: rest.join(' '), id: randomId() };
};

type NewFlightDetails = Pick<SortieDetails, 'duration' | 'craftId' | 'unlistedRpa' | 'unlistedBatterySet'> & {
  /** "none" where the flight needs no battery set. */
  batterySetId?: number | 'none' | null;
};

/** The names of the required details that a flight added afterwards still lacks. */
export const verifyNewFlightDetailsToBeSaved = (details: NewFlightDetails): string[] => [
  ...(details.duration ? [] : ['Flight Duration']),
  ...(details.craftId || details.unlistedRpa ? [] : ['RPA']),
  ...(details.batterySetId || details.unlistedBatterySet ? [] : ['Battery Set']),
];
