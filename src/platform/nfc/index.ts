import NfcManager, { NfcEvents, type TagEvent } from 'react-native-nfc-manager';
import type { Nfc } from './types';

export const nfc = {
  isSupported: () => NfcManager.isSupported(),
  start: () => NfcManager.start(),
  setTagListener: (listener) =>
    NfcManager.setEventListener(NfcEvents.DiscoverTag, listener && (({ id }: TagEvent) => id && listener(id))),
  registerTagEvent: () => NfcManager.registerTagEvent(),
  unregisterTagEvent: () => NfcManager.unregisterTagEvent(),
} satisfies Nfc;
