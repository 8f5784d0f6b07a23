import * as WebBrowser from 'expo-web-browser';
import { Linking } from 'react-native';
import { checkAddress } from './addresses';
import type { Browser } from './types';

export const browser = {
  open: async (url: string, returnUrl?: string) => {
    checkAddress(url);
    await (returnUrl ? WebBrowser.openAuthSessionAsync(url, returnUrl) : Linking.openURL(url));
  },
} satisfies Browser;
