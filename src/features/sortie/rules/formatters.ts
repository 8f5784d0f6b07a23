import { getDefaultTimezone } from '@/core/general';
import { wallClock } from '@/core/zones';
import { getBatterySetById, getCraftById } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionResult, Sortie } from '@/features/missions/types';
import type { BatterySet, Craft, Person } from '@/features/planMission/types';
import { SortieStatus } from '../types';

type Maybe<T> = T | null | undefined;

/** @public In the device's time zone and always in this format, whatever the organisation prefers. */
export const formatDate = (time: string | number) => wallClock(time, getDefaultTimezone()).format('YYYY-MM-DD');
/** @public */
export const formatDateTime = (time: string | number) =>
  wallClock(time, getDefaultTimezone()).format('YYYY-MM-DD HH:mm');

/** A `fill` of several characters is never cut, so the result may be longer than `width`. */
export const padLeft = (text: string, width: number, fill: string) =>
  fill.repeat(Math.ceil(Math.max(width - text.length, 0) / fill.length)) + text;

/** Minutes and seconds. The minutes may be more than 59. */
export const formatDuration = (seconds: number) =>
  [seconds / 60, seconds % 60].map((part) => padLeft(String(Math.max(Math.floor(part), 0)), 2, '0')).join(':');

/** The heading of a flight in a list. */
export const formatFlightTitle = ({ number, status }: Pick<Sortie, 'number' | 'status'>) =>
  `Flight #${number}${status === SortieStatus.ABORTED ? ', Aborted' : ''}`;

export const formatRpaName = (rpa: Maybe<Craft>) => (rpa ? rpa.nickname : '-');
export const formatRpaSerialNumber = (rpa: Maybe<Craft>) => (rpa ? rpa.manufacturerSerialNumber : '-');
export const formatShortPersonName = (person: Maybe<Person>) =>
  person ? `${[...(person.firstName ?? '')][0] ?? ''} ${person.lastName ?? ''}`.trim() : '-';

export const findCurrentRpaInfo = (result: MissionResult, mission: DisplayableMission, sortie: Sortie) =>
  sortie.unlistedRpaId
    ? result.unlistedRpas?.find(({ id }) => id === sortie.unlistedRpaId)
    : getCraftById(sortie.craftId, mission.crafts);

export const findCurrentBatterySetInfo = (result: MissionResult, batterySets: Maybe<BatterySet[]>, sortie: Sortie) =>
  sortie.unlistedBatterySetId
    ? result.unlistedBatterySets?.find(({ id }) => id === sortie.unlistedBatterySetId)
    : (getBatterySetById(sortie.batterySetId, batterySets) ?? undefined);

/** The serial number of the set's first battery that has one. */
export const getCurrentBatterySetSerialNumbers = (...flight: Parameters<typeof findCurrentBatterySetInfo>): string => {
  const set = findCurrentBatterySetInfo(...flight);
  const batteries = set && 'batteries' in set ? set.batteries : [];
  return batteries?.find((battery) => battery.manufacturerSerialNumber)?.manufacturerSerialNumber ?? 'Unknown';
};
