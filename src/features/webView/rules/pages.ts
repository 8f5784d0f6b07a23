import { WEBVIEW_BASE_URL } from '@/core/config';
import { isTestBuild } from '@/platform/config/settings';
import { originOf } from '@/platform/webView/origin';

export const START_ADDRESS = `${WEBVIEW_BASE_URL}/webview`;

/**
 * The origin of a page that may be given the person's tokens, else null: the platform's own, and that of the address
 * with which the app itself opened the screen.
 */
export const trustedOrigin = (address: string, openedWith = '', needsHttps = !isTestBuild): string | null => {
  const origin = originOf(address);
  if (!origin || (needsHttps && !origin.startsWith('https:'))) return null;
  return origin === originOf(WEBVIEW_BASE_URL) || origin === originOf(openedWith) ? origin : null;
};

export const leadsBackToApp = (address: string) => address.split('/').at(-1) === 'redirect-to-orvane';
