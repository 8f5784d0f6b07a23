const { compare } = new Intl.Collator();

/** In the order of the device's language. `localeCompare` would make a collator for each comparison. */
export const compareNames = (a: string | null | undefined, b: string | null | undefined) => compare(a ?? '', b ?? '');
export const compareLowerCased = (a: string | null | undefined, b: string | null | undefined) =>
  compareNames(a?.toLowerCase(), b?.toLowerCase());
