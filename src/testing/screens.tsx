// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import type { startApp } from './startApp';

const METRICS = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

type Props = { store: Awaited<ReturnType<typeof startApp>>['store']; children: ReactNode };

/** The components that the app puts around its screens, as on an upright phone without a notch. */
export const OnPhone = ({ store, children }: Props) => (
  <SafeAreaProvider initialMetrics={METRICS}>
    <Provider store={store}>{children}</Provider>
  </SafeAreaProvider>
);

export const button = (name: string | RegExp) => screen.getByRole('button', { name });

export const isEnabled = (name: string | RegExp) => button(name).getAttribute('aria-disabled') !== 'true';

/** Types into the only field that is shown. */
export const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } });

export const press = (...names: (string | RegExp)[]) => {
  for (const name of names) fireEvent.click(button(name));
};

/** Presses a button and waits for what follows at once. */
export const pressAndSettle = (name: string | RegExp) => act(async () => press(name));
