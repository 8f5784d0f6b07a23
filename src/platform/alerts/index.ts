import { Alert } from 'react-native';
import { appState } from '../appState';
import { oneByOne } from './oneByOne';
import type { Alerts } from './types';

/** While it has no window, Android drops an alert and never answers. */
const untilActive = () =>
  new Promise<void>((resolve) => {
    if (appState.current() === 'active') return resolve();
    const stop = appState.watch((state) => {
      if (state !== 'active') return;
      stop();
      resolve();
    });
  });

export const alerts = {
  show: oneByOne(async ({ title, message, buttons, options }) => {
    await untilActive();
    return new Promise((resolve) => {
      const answered = buttons.map(({ text, style, onPress }) => ({
        text,
        style,
        onPress: () => {
          resolve(text);
          onPress?.();
        },
      }));
      const onDismiss = () => {
        resolve(null);
        options.onDismiss?.();
      };
      Alert.alert(title, message, answered, { cancelable: options.cancelable ?? false, onDismiss });
    });
  }),
} satisfies Alerts;
