/**
 * Whether an `import()` has failed because its script could not be fetched. That happens only in a browser, because a
 * phone holds the whole app.
 */
export const isScriptMissing = (failure: unknown): boolean =>
  failure instanceof Error && failure.name === 'AsyncRequireError';
