import { logException } from '@/core/logging';
import { type RequestOptions, showDisclosure } from '@/features/device/service/disclosures';
import { localNotifications } from '@/platform/localNotifications';
import type { NotificationSettings } from '@/platform/localNotifications/types';

/** Asks for a missing permission and returns the final settings; null if the system could not be asked. */
export const requestNotificationPermission = async (options?: RequestOptions): Promise<NotificationSettings | null> => {
  try {
    const settings = await localNotifications.settings();
    if (settings.isAuthorised && settings.isAlarmEnabled) return settings;
    if (!(await showDisclosure('notifications', options))) return settings;
    const answer = settings.isAuthorised ? settings : await localNotifications.requestPermission();
    if (!answer.isAlarmEnabled) await localNotifications.openAlarmSettings();
    return answer;
  } catch (failure) {
    logException(failure, 'requestNotificationPermission');
    return null;
  }
};
