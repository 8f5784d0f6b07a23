import { offerToTests } from '../testDevice';
import type { Nfc } from './types';

let isSupported = true;
let isReading = false;
let listener: ((tagId: string) => void) | null = null;

/** A simulated reader, to which tests hold tags. */
export const nfc = {
  isSupported: async () => isSupported,
  start: async () => {},
  setTagListener: (next) => {
    listener = next;
  },
  registerTagEvent: async () => {
    isReading = true;
  },
  unregisterTagEvent: async () => {
    isReading = false;
  },
} satisfies Nfc;

offerToTests('nfc', {
  setSupported: (value) => {
    isSupported = value;
  },
  holdTag: (tagId) => {
    if (isReading) listener?.(tagId.toUpperCase());
  },
});
