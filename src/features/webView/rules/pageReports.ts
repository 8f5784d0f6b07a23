import { attempt } from 'es-toolkit';

export const ASKS_FOR_TOKENS = 'webview ready to login';
export const ASKS_FOR_PARAMS = 'webview awaiting params';

/** Any JSON that is not empty says that the page is ready, and may bring a refresh token. Else null. */
export const readReport = (text: string): { refreshToken?: string } | null => {
  const [, value] = attempt(() => JSON.parse(text) as { kcRefresh?: unknown } | null);
  if (!value || Object.keys(value).length === 0) return null;
  return typeof value.kcRefresh === 'string' && value.kcRefresh ? { refreshToken: value.kcRefresh } : {};
};
