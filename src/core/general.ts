import { locale } from '@/platform/locale';

export const getDefaultTimezone = () => locale.timeZone();

const URI_PREFIX = 'file://';
export const stripUriPrefix = (path: string) => (path.startsWith(URI_PREFIX) ? path.slice(URI_PREFIX.length) : path);
export const ensureUriPrefix = (path: string) => (path.startsWith(URI_PREFIX) ? path : URI_PREFIX + path);

/** Both ends are part of it. */
export const range = (first: number, last: number): number[] =>
  Array.from({ length: Math.max(last - first + 1, 0) }, (_, i) => first + i);

type Point = { longitude?: unknown; latitude?: unknown };
export const isValidCoordinate = <P extends Point>(
  point: P | null | undefined,
): point is P & { longitude: number; latitude: number } =>
  Number.isFinite(point?.longitude) && Number.isFinite(point?.latitude);

/** A missing part is left out, the blank stays. */
export const fullNameOf = (person?: { firstName?: string; lastName?: string } | null): string =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`;
