import { attempt } from 'es-toolkit';

export const ASKS_FOR_TOKENS = 'webview ready to login';
export const ASKS_FOR_PARAMS = 'webview awaiting params';

/**
 * Reads a message from the page. Any JSON that is not empty means that the page is ready, and may contain a refresh
 * token. Returns null for other texts.
 */
export const readReport = (text: string): { refreshToken?: string } | null => {
  const [, value] = attempt(() => JSON.parse(text) as { kcRefresh?: unknown } | null);
  if (!value || Object.keys(value).length === 0) return null;
  return typeof value.kcRefresh === 'string' && value.kcRefresh ? { refreshToken: value.kcRefresh } : {};
};
