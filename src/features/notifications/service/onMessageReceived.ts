import { logException } from '@/core/logging';
import { localNotifications } from '@/platform/localNotifications';
import type { PushMessage } from '@/platform/pushMessages/types';
import { OV_GENERAL_CHANNEL_ID as GENERAL } from '../rules/channels';
import { OPEN_APP, SHOWN_IN_FOREGROUND } from '../rules/presentation';

/** Shows a push message in place of the last one. The system may start the app only for this, without a store. */
export const onMessageReceived = async ({ data }: PushMessage): Promise<void> => {
  try {
    await localNotifications.createChannel({ id: GENERAL, name: GENERAL });
    const { subject, action, timestamp } = JSON.parse(data.notifee ?? '');
    await localNotifications.show({
      id: GENERAL,
      title: subject ?? '',
      body: action ?? '',
      android: {
        channelId: GENERAL,
        category: 'alarm',
        importance: 'high',
        fullScreenAction: { id: GENERAL },
        pressAction: OPEN_APP,
        timestamp: Date.parse(timestamp) || Date.now(),
        showTimestamp: true,
      },
      ios: {
        threadId: GENERAL,
        categoryId: `${GENERAL}_action`,
        critical: true,
        foregroundPresentationOptions: SHOWN_IN_FOREGROUND,
      },
    });
  } catch (failure) {
    logException(failure, 'onMessageReceived');
  }
};
