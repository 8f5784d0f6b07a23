type Time = string | null | undefined;

/** Whether two times are the same instant. The server and the device write times in different formats. */
export const sameInstant = (a: Time, b: Time): boolean => (a && b ? Date.parse(a) === Date.parse(b) : !a && !b);

/** Any time counts as later than a missing one. */
export const isLater = (a: Time, b: Time): boolean => Boolean(a) && (!b || Date.parse(a as string) > Date.parse(b));

export const earlierOf = <T extends Time>(a: T, b: T): T => (b && isLater(a, b) ? b : (a ?? b));

/** NaN if either time is missing. */
export const millisecondsBetween = (start: Time, end: Time): number => Date.parse(end ?? '') - Date.parse(start ?? '');

type Dated = { modificationTime?: Time };

/** Whether a server copy is older, like a late answer to an old request. A copy without a time counts as new. */
export const isOlder = (copy: Dated, held: Dated): boolean =>
  Boolean(copy.modificationTime) && isLater(held.modificationTime, copy.modificationTime);

/** As the server writes times: UTC, to the whole second. */
export const toTheSecond = (milliseconds: number): string => `${new Date(milliseconds).toISOString().slice(0, 19)}Z`;
export const nowToTheSecond = (): string => toTheSecond(Date.now());
