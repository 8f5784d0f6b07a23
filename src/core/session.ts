/**
 * What lives in memory beside the store: launch flags, single-flight marks, counters. Features declare their part with
 * `sessionPart` and read it through the function they get back; `resetSession` returns every part to its beginning.
 */
const parts: { reset: () => void }[] = [];

export const sessionPart = <T extends object>(initial: () => T): (() => T) => {
  let value = initial();
  parts.push({
    reset: () => {
      value = initial();
    },
  });
  return () => value;
};

export const resetSession = () => {
  for (const part of parts) part.reset();
};
