import { WEBVIEW_BASE_URL } from '@/core/config';
import { isTestBuild } from '@/platform/config/settings';
import { originOf } from '@/platform/webView/origin';

export const START_ADDRESS = `${WEBVIEW_BASE_URL}/webview`;

/**
 * Returns the origin of a page that may receive the user's tokens, otherwise null. Only the platform's own pages may,
 * and those on the site with which the app opened the screen.
 */
export const trustedOrigin = (address: string, openedWith = '', needsHttps = !isTestBuild): string | null => {
  const origin = originOf(address);
  if (!origin || (needsHttps && !origin.startsWith('https:'))) return null;
  return origin === originOf(WEBVIEW_BASE_URL) || origin === originOf(openedWith) ? origin : null;
};

export const leadsBackToApp = (address: string) => address.split('/').at(-1) === 'redirect-to-orvane';
