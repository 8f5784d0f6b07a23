import * as Notifications from 'expo-notifications';
import { Platform } from 'react-native';
import { keyValue } from '../keyValue';
import type { PushMessages } from './types';

const REGISTERED = 'isRegisteredForPushMessages';

const nativeToken = async () => String((await Notifications.getDevicePushTokenAsync()).data);
const token = async () => ((await keyValue.get(REGISTERED)) ? nativeToken() : '');

const unregister = async () => {
  await Notifications.unregisterForNotificationsAsync();
  await keyValue.remove(REGISTERED);
};

export const pushMessages = {
  register: async () => {
    const given = await nativeToken();
    await keyValue.set(REGISTERED, 'yes');
    return given;
  },
  unregister,
  token,
  apnsToken: async () => (Platform.OS === 'ios' ? nativeToken() : ''),
  // The token ends with the registration; the next one brings another.
  deleteToken: unregister,
  onMessage: (handler) => {
    Notifications.addNotificationReceivedListener(({ request: { trigger } }) => {
      if (trigger === null || !('type' in trigger) || trigger.type !== 'push') return;
      handler({ data: { ...(trigger.remoteMessage?.data ?? trigger.payload) } as Record<string, string> });
    });
  },
} satisfies PushMessages;
