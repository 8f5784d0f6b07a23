/**
 * State that is kept in memory outside the store, such as launch flags and counters. A feature declares its part with
 * `sessionPart` and reads it through the function that this returns.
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
