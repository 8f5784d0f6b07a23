import type { UnknownAction } from '@reduxjs/toolkit';

/**
 * The functions of the store, set when the app starts. Alert buttons, message handlers and the server clients use them
 * here, because they must not import the store.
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
