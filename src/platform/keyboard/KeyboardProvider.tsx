import type { ReactNode } from 'react';
import { KeyboardProvider as Provider } from 'react-native-keyboard-controller';

/** Around the whole app: `KeyboardAwareScrollView` learns from it where the keyboard is. */
export const KeyboardProvider = ({ children }: { children: ReactNode }) => (
  // Preloading shows the keyboard for an instant, at a start that needs none.
  <Provider preload={false}>{children}</Provider>
);
