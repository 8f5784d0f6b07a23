import { Keyboard as NativeKeyboard } from 'react-native';
import type { Keyboard } from './types';

export const keyboard = {
  dismiss: () => NativeKeyboard.dismiss(),
  watch: (listener) => {
    const subscriptions = [
      NativeKeyboard.addListener('keyboardDidShow', () => listener(true)),
      NativeKeyboard.addListener('keyboardDidHide', () => listener(false)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  },
} satisfies Keyboard;
