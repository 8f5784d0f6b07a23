import { offerToTests } from '../testDevice';
import type { AppState, AppStateName } from './types';

const listeners = new Set<(state: AppStateName) => void>();

let current: AppStateName = document.visibilityState === 'hidden' ? 'background' : 'active';

const change = (state: AppStateName) => {
  if (state === current) return;
  current = state;
  for (const listener of listeners) listener(state);
};

document.addEventListener('visibilitychange', () =>
  change(document.visibilityState === 'hidden' ? 'background' : 'active'),
);
window.addEventListener('pagehide', () => change('background'));
window.addEventListener('pageshow', () => change('active'));

/** Plays what the app notices when the user visits the system's settings and returns. */
export const leaveAndReturn = () => {
  change('background');
  change('active');
};

export const appState = {
  current: () => current,
  hasBeenInFront: () => true,
  watch: (listener) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
} satisfies AppState;

offerToTests('appState', { set: change });
