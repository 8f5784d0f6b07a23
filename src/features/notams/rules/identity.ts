import type { MissionId } from '@/features/missions/types';
import type { NotamId, NotamRow } from '../types';

type Named = Pick<NotamId, 'id' | 'location'>;

export const isSameNotam = (a: Named, b: Named): boolean => a.id === b.id && a.location === b.location;

export const notamKey = ({ location, id }: Named): string => `${location}/${id}`;

export const notamRowKey = (missionId: MissionId, notam: Named): string => `${missionId}:${notamKey(notam)}`;

/** The keys of the mission's rows that pass the test. */
export const findRowKeys = (rows: Record<string, NotamRow>, missionId: MissionId, test: (row: NotamRow) => boolean) =>
  Object.entries(rows).flatMap(([key, row]) => (key.startsWith(`${missionId}:`) && test(row) ? [key] : []));
