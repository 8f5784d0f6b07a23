import { Linking } from 'react-native';
import { checkAddress } from './addresses';
import type { Browser } from './types';

export const browser = {
  open: async (url) => {
    checkAddress(url);
    await Linking.openURL(url);
  },
} satisfies Browser;
