import * as WebBrowser from 'expo-web-browser';
import { cancelled, createOidc } from './client';
import type { Oidc } from './types';

const visit = async (url: string, redirectUrl: string) => {
  const result = await WebBrowser.openAuthSessionAsync(url, redirectUrl);
  return result.type === 'success' ? result.url : null;
};

const client = createOidc({
  openPage: (redirectUrl) => ({
    show: (url) => visit(url, redirectUrl),
    close: () => WebBrowser.dismissAuthSession(),
  }),
  redirectUrlOf: (given) => given,
  // In the browser, because that is where the sign-in is remembered.
  visitEndSession: async (url, redirectUrl) => {
    if (!(await visit(url, redirectUrl))) throw cancelled();
  },
});

export const oidc = { ...client, completeSignIn: () => false } satisfies Oidc;
