/** Whether a time lies between two others, and is equal to neither. Always false if one of them is NaN. */
export const isBetween = (time: number, start: number, end: number): boolean => start < time && time < end;
