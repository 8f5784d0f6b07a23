/** The present time, used as a key. It always differs from the last key, even within the same millisecond. */
export const renewedKey = (last: string): string => {
  const now = Date.now();
  return new Date(now === Date.parse(last) ? now + 1 : now).toISOString();
};
