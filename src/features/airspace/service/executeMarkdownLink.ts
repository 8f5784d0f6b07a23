import { logException } from '@/core/logging';
import { browser } from '@/platform/browser';

export const executeMarkdownLink = (url?: string | null) => {
  if (url) browser.open(url).catch((failure) => logException(failure, 'executeMarkdownLink'));
};
