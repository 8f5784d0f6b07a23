/** "2024-05-01T09:30:00Z". */
export const toUtcSecond = (time: number): string => `${new Date(time).toISOString().slice(0, 19)}Z`;

/** Both bounds are outside. Nothing lies in a window with a bound that is no time. */
export const isBetween = (time: number, start: number, end: number): boolean => start < time && time < end;
