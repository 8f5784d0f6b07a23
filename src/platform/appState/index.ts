import { AppState as NativeAppState } from 'react-native';
import type { AppState, AppStateName } from './types';

const nameOf = (state: string): AppStateName => (state === 'background' || state === 'inactive' ? state : 'active');

const current = () => nameOf(NativeAppState.currentState);
let hasBeenInFront = current() !== 'background';
NativeAppState.addEventListener('change', (state) => {
  hasBeenInFront ||= nameOf(state) !== 'background';
});

export const appState = {
  current,
  hasBeenInFront: () => hasBeenInFront,
  watch: (listener) => {
    const subscription = NativeAppState.addEventListener('change', (state) => listener(nameOf(state)));
    return () => subscription.remove();
  },
} satisfies AppState;
