import { Alert } from 'react-native';
import { untilActive } from '../appState/untilActive';
import { oneByOne } from './oneByOne';
import type { Alerts } from './types';

export const alerts = {
  show: oneByOne(async ({ title, message, buttons, options }) => {
    await untilActive(); // Android drops an alert that is shown while the app has no window, and never answers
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
