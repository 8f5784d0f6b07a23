/** The present time as a key that differs from the last one, also within one millisecond. */
export const renewedKey = (last: string): string => {
  const now = Date.now();
  return new Date(now === Date.parse(last) ? now + 1 : now).toISOString();
};
