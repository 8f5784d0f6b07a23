/** Both bounds are outside. Nothing lies in a window with a bound that is no time. */
export const isBetween = (time: number, start: number, end: number): boolean => start < time && time < end;
