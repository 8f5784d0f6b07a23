import type { UnknownAction } from '@reduxjs/toolkit';

/**
 * What the store hands in at start, so that nothing below it imports it: alert buttons, message handlers and the
 * server clients dispatch here.
 */
type App = {
  dispatch: <A extends UnknownAction>(action: A) => A;
  /** Resolves when the state as it is now has been written to the device; rejects when it could not be. */
  flush: () => Promise<void>;
};

const notStarted = () => {
  throw new Error('The store has not been created yet.');
};

export const app: App = { dispatch: notStarted, flush: notStarted };
