type Bound = number | string | null;

/**
 * Whether the value is within its bounds. True for a missing value and for text that is not a number. An empty text
 * counts as 0.
 */
export const validateNumberInputProp = (input: { min?: Bound; max?: Bound; value?: unknown }): boolean => {
  const { min, max, value } = input;
  if (value === null || value === undefined) return true;
  const number = Number(value);
  const isBelow = (min ?? null) !== null && number < Number(min);
  const isAbove = (max ?? null) !== null && number > Number(max);
  return !isBelow && !isAbove;
};

/** The whole number that a text begins with: 12 for "12.9", NaN for "abc". */
export const toWholeNumber = (text: unknown): number => Number.parseInt(String(text), 10);

/** The number that a text begins with: 12.9 for "12.9 kg", NaN for "abc". */
export const toNumber = (text: unknown): number => Number.parseFloat(String(text));

/** Null for a bound that is not set. */
export const toBound = (bound: Bound | undefined): number | null => {
  const number = toNumber(bound);
  return Number.isNaN(number) ? null : number;
};
