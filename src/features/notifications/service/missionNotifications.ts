import { MISSION_NOTIFICATION_INTERVAL_IN_MINUTES } from '@/core/constants/missions';
import { generateUnsavedId } from '@/core/ids';
import type { MissionId } from '@/features/missions/types';
import { localNotifications } from '@/platform/localNotifications';
import type { Importance } from '@/platform/localNotifications/types';
import { CONTINUE, END_FLYING, OPEN_APP, SHOWN_IN_FOREGROUND } from '../rules/presentation';

const MISSION_NOTIFICATION_ANDROID = { category: 'email', importance: 'low', autoCancel: false } as const;
const MISSION_NOTIFICATION_IOS = { foregroundPresentationOptions: SHOWN_IN_FOREGROUND };

/** Ignores a failure: if the system refuses a notification, the flight continues without it. */
const quietly =
  <Args extends unknown[]>(operation: (...args: Args) => Promise<unknown>) =>
  async (...args: Args): Promise<void> => {
    await operation(...args).catch(() => {});
  };

const createChannel = (id: string, name: string | undefined, importance: Importance) =>
  localNotifications.createChannel({ id, name: name || '[no mission name]', importance });

/** Creates a channel. Returns its id, which is also that of its only notification; empty if that fails. */
export const generateMissionNotificationChannel = async (
  missionId: MissionId,
  missionName?: string,
  importance: Importance = 'low',
): Promise<string> => {
  try {
    const id = `${missionId}_${generateUnsavedId()}`;
    await createChannel(id, missionName, importance);
    return id;
  } catch {
    return '';
  }
};

/**
 * Creates the mission's channel again, as it may have been deleted with all others. Without it, Android shows nothing.
 */
export const restoreMissionChannel = quietly(async (id: string, missionName?: string) => {
  if (id) await createChannel(id, missionName, 'low');
});

const timerFrom = (start: string) => ({
  timestamp: Date.parse(start) || Date.now(),
  showTimestamp: true,
  showChronometer: true,
});

const onMissionChannel = (channelId: string) => ({
  id: channelId,
  android: { ...MISSION_NOTIFICATION_ANDROID, channelId, pressAction: OPEN_APP },
  ios: { ...MISSION_NOTIFICATION_IOS, threadId: channelId },
});

export const updateSortieNotificationDetails = quietly(
  async (channelId: string, title: string | undefined, sortieNumber: number, start: string) => {
    if (!channelId) return;
    const notification = onMissionChannel(channelId);
    await localNotifications.show({
      ...notification,
      title,
      subtitle: 'Timer: ',
      body: `FLYING (Flight #: ${sortieNumber}) `,
      android: { ...notification.android, ...timerFrom(start), ongoing: true },
    });
  },
);

export const endSortieNotificationDetails = quietly(
  async (channelId: string, title: string | undefined, sortieNumber: number) => {
    if (!channelId) return;
    const body = `FLYING (Flight #: ${sortieNumber} has ended)`;
    await localNotifications.show({ ...onMissionChannel(channelId), title, body });
  },
);

/** Reminds of the running flight again and again, until it is cancelled. */
export const triggerNotificationDetails = quietly(
  async (id: string, title: string | undefined, sortieNumber: number, start: string) => {
    if (!id) return;
    const categoryId = `${id}_action`;
    await localNotifications.setCategories([
      { id: categoryId, actions: [CONTINUE, { ...END_FLYING, foreground: true }] },
    ]);
    await localNotifications.scheduleEvery(MISSION_NOTIFICATION_INTERVAL_IN_MINUTES, {
      id,
      title,
      subtitle: 'Timer: ',
      body: `FLYING (Flight #: ${sortieNumber})`,
      android: {
        channelId: id,
        category: 'alarm',
        importance: 'high',
        fullScreenAction: { id },
        actions: [
          { title: CONTINUE.title, pressAction: { id: CONTINUE.id } },
          { title: END_FLYING.title, pressAction: { id: END_FLYING.id, launchActivity: 'default' } },
        ],
        ...timerFrom(start),
      },
      ios: { ...MISSION_NOTIFICATION_IOS, threadId: id, critical: true, categoryId },
    });
  },
);

export const cancelReminder = quietly(async (id: string) => {
  if (!id) return;
  await localNotifications.cancelScheduled(id);
  await localNotifications.cancelDisplayed(id);
  await localNotifications.deleteChannel(id);
});

/** Removes one mission's notification and its scheduled reminders. */
export const wipeNotification = quietly(async (channelId: string, triggerId: string) => {
  await cancelReminder(triggerId);
  if (!channelId) return;
  await localNotifications.cancelDisplayed(channelId);
  await localNotifications.deleteChannel(channelId);
});
