import { locale } from '@/platform/locale';

export const getDefaultTimezone = () => locale.timeZone();

const URI_PREFIX = 'file://';
export const stripUriPrefix = (path: string) => (path.startsWith(URI_PREFIX) ? path.slice(URI_PREFIX.length) : path);
export const ensureUriPrefix = (path: string) => (path.startsWith(URI_PREFIX) ? path : URI_PREFIX + path);

/** Both ends are included. */
export const range = (first: number, last: number): number[] =>
  Array.from({ length: Math.max(last - first + 1, 0) }, (_, i) => first + i);

/** Returns the entries that are not null. A server may send null for a whole list, or inside one. */
export const entriesOf = <T>(list?: (T | null)[] | null): T[] =>
  Array.isArray(list) ? (list.filter(Boolean) as T[]) : [];

/** The rest of each word stays as it is: `textTransform` would turn "AGL" into "Agl" on iOS. */
export const capitaliseWords = (text: string | null | undefined): string =>
  (text ?? '').replace(/(^|\s)\S/g, (start) => start.toUpperCase());

type Point = { longitude?: unknown; latitude?: unknown };
export const isValidCoordinate = <P extends Point>(
  point: P | null | undefined,
): point is P & { longitude: number; latitude: number } =>
  Number.isFinite(point?.longitude) && Number.isFinite(point?.latitude);

/** A missing part is left out, but the space between the two stays. */
export const fullNameOf = (person?: { firstName?: string; lastName?: string } | null): string =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`;
