import { AppState as NativeAppState } from 'react-native';
import type { AppState, AppStateName } from './types';

const nameOf = (state: string): AppStateName => (state === 'background' || state === 'inactive' ? state : 'active');

export const appState = {
  current: () => nameOf(NativeAppState.currentState),
  watch: (listener) => {
    const subscription = NativeAppState.addEventListener('change', (state) => listener(nameOf(state)));
    return () => subscription.remove();
  },
} satisfies AppState;
