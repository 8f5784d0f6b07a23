/** An `import()` whose script could not be fetched. Only in a browser: a phone holds the whole app. */
export const isScriptMissing = (failure: unknown): boolean =>
  failure instanceof Error && failure.name === 'AsyncRequireError';
