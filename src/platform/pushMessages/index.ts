import * as Notifications from 'expo-notifications';
import * as TaskManager from 'expo-task-manager';
import { Platform } from 'react-native';
import { keyValue } from '../keyValue';
import type { PushMessages } from './types';

const RECEIVE = 'receive-push-messages';
/**
 * Holds "yes", or "ending" until the service has confirmed the end. The token still works then, but its messages are
 * dropped.
 */
const REGISTERED = 'isRegisteredForPushMessages';

const nativeToken = async () => String((await Notifications.getDevicePushTokenAsync()).data);
const token = async () => ((await keyValue.get(REGISTERED)) ? nativeToken() : '');

const unregister = async () => {
  if (await keyValue.get(REGISTERED)) await keyValue.set(REGISTERED, 'ending');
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
  // The system runs the task for every message, also when it has to start the app for it.
  onMessage: (handler) => {
    TaskManager.defineTask<Notifications.NotificationTaskPayload>(RECEIVE, async ({ data: payload }) => {
      if ('actionIdentifier' in payload) return; // a press, not a message
      if ((await keyValue.get(REGISTERED)) !== 'yes') return;
      const { dataString, ...fields } = payload.data;
      await handler({ data: dataString ? JSON.parse(dataString) : fields });
    });
    Notifications.registerTaskAsync(RECEIVE).catch(() => {});
  },
} satisfies PushMessages;
