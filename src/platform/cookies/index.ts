import CookieManager from '@preeternal/react-native-cookie-manager';
import type { Cookies } from './types';

export const cookies = {
  clearAll: async () => {
    await CookieManager.clearAllStores(); // on iOS the web view has cookies of its own
  },
} satisfies Cookies;
