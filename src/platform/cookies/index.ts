import CookieManager from '@react-native-cookies/cookies';
import { Platform } from 'react-native';
import type { Cookies } from './types';

export const cookies = {
  clearAll: async () => {
    await CookieManager.clearAll();
    // On iOS the web view has cookies of its own.
    if (Platform.OS === 'ios') await CookieManager.clearAll(true);
  },
} satisfies Cookies;
