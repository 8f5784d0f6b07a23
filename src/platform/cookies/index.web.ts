import type { Cookies } from './types';

export const cookies = {
  /** Clears the cookies that the page's scripts may read. */
  clearAll: async () => {
    for (const cookie of document.cookie.split('; ')) {
      // biome-ignore lint/suspicious/noDocumentCookie: the newer way exists in few browsers
      document.cookie = `${cookie.split('=')[0]}=; path=/; max-age=0`;
    }
  },
} satisfies Cookies;
