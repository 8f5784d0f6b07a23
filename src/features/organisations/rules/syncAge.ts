import { planningSyncFlags } from '@/core/constants/planningSync';

type Time = string | null | undefined;

export const isStale = (time: Time, now = Date.now()): boolean =>
  !time || now - Date.parse(time) > planningSyncFlags.staleAfterMinutes * 60_000;

/** The older of the two times; null if either is missing. */
export const oldestUpdate = (a: Time, b: Time): string | null => {
  if (!a || !b) return null;
  return Date.parse(a) < Date.parse(b) ? a : b;
};
