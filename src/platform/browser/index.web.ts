import { checkAddress } from './addresses';
import type { Browser } from './types';

export const browser = {
  open: async (url) => {
    checkAddress(url);
    if (/^https?:/i.test(url)) window.open(url, '_blank', 'noopener');
    else window.location.assign(url);
  },
} satisfies Browser;
