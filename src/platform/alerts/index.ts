import { Alert } from 'react-native';
import { oneByOne } from './oneByOne';
import type { Alerts } from './types';

export const alerts = {
  show: oneByOne(
    ({ title, message, buttons, options }) =>
      new Promise((resolve) => {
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
      }),
  ),
} satisfies Alerts;
