import type { ReactNode } from 'react';
import { KeyboardProvider as Provider } from 'react-native-keyboard-controller';

/** Must surround the whole app: it tells `KeyboardAwareScrollView` where the keyboard is. */
export const KeyboardProvider = ({ children }: { children: ReactNode }) => (
  // Preloading would show the keyboard for a moment when the app starts.
  <Provider preload={false}>{children}</Provider>
);
