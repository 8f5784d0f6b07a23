import * as WebBrowser from 'expo-web-browser';
import { Platform } from 'react-native';
import { cancelled, createOidc } from './client';
import type { Oidc } from './types';

const visit = async (url: string, redirectUrl: string) => {
  // An iPhone would otherwise keep the sign-in in Safari's cookies. After a sign-out without a connection, they would
  // sign in the next person as the last one.
  const result = await WebBrowser.openAuthSessionAsync(url, redirectUrl, { preferEphemeralSession: true });
  return result.type === 'success' ? result.url : null;
};

const client = createOidc({
  openPage: (redirectUrl) => ({
    show: (url) => visit(url, redirectUrl),
    // Android cannot close the browser's page, and the call throws there.
    close: () => Platform.OS === 'ios' && WebBrowser.dismissAuthSession(),
  }),
  redirectUrlOf: (given) => given,
  // Opened in the browser, because Android's browser remembers the sign-in in a cookie.
  visitEndSession: async (url, redirectUrl) => {
    if (!(await visit(url, redirectUrl))) throw cancelled();
  },
});

export const oidc = { ...client, completeSignIn: () => false } satisfies Oidc;
