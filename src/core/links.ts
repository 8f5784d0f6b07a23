import { browser } from '@/platform/browser';
import { logException } from './logging';

/** Hands an address to the system. A failure is reported under `context`, and the user is told nothing. */
export const openLink = (url: string, context: string) => {
  browser.open(url).catch((failure) => logException(failure, context));
};
