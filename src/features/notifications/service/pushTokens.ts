import { logException } from '@/core/logging';
import { pushMessages } from '@/platform/pushMessages';

/** Returns an empty text on failure: some builds and phones have no push service, and the app works without. */
const orNone = (name: string, operation: () => Promise<unknown>) => async (): Promise<string> => {
  try {
    return String((await operation()) ?? '');
  } catch (failure) {
    logException(failure, name);
    return '';
  }
};

export const registerDeviceForMessaging = orNone('registerDeviceForMessaging', () => pushMessages.register());
export const retrieveAPNSToken = orNone('retrieveAPNSToken', () => pushMessages.apnsToken());
export const retrieveFcmToken = orNone('retrieveFcmToken', () => pushMessages.token());
const deleteFcmToken = orNone('deleteFcmToken', () => pushMessages.deleteToken());
const unregisterDeviceForMessaging = orNone('unregisterDeviceForMessaging', () => pushMessages.unregister());

export const dropTokenOnDevice = async () => {
  await deleteFcmToken();
  await unregisterDeviceForMessaging();
};
