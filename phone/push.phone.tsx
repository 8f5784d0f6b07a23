import { Platform } from 'react-native';
import { control, navigation, phoneWith, press, startSignedIn, store, until } from './walk';

const phone = phoneWith<{
  pushToken: string;
  hasPushService: boolean;
  push(fields: Record<string, string>): void;
  notifications: Map<string, { title: string; android?: object; ios?: object }>;
}>();
const GENERAL = 'Aerowynd-Notification';
const isAndroid = Platform.OS === 'android';

const slice = () => store().getState().NotificationsReducer;
const isLoading = () => store().getState().AsyncStateReducer.notification?.userNotificationsLoading;
const register = () => store().dispatch(require('@/features/notifications/actions').initiateFcmTokenRegistration());

const tokenCalls = async () => {
  const { requests } = await control('GET', 'requests');
  return (requests as { method: string; path: string; status: number }[])
    .filter(({ path }) => path.includes('/pushNotifications'))
    .map(({ method, path, status }) => `${method} ${decodeURIComponent(path.split('/')[4] ?? '')} ${status}`);
};
const expectTokenCalls = async (...wanted: string[]) => {
  for (let look = 0; look < 100 && String(await tokenCalls()) !== String(wanted); look++)
    await until('a moment', () => true);
  expect(await tokenCalls()).toEqual(wanted);
};

/** Notifies the user as the platform does: lists the notification and sends a message about it. */
const notify = async (subject: string) => {
  const fields = { userId: 7, organisationId: 12, subject, action: 'Review it', reference: 'missions/1001' };
  phone.push({ notifee: JSON.stringify(await control('POST', 'notifications', fields)) });
  await until(subject, () => phone.notifications.get(GENERAL)?.title === subject);
};

beforeAll(startSignedIn);

test('a sign-in gives the server the token, and another replaces it', async () => {
  await expectTokenCalls('POST  200');
  const first = phone.pushToken;
  expect(slice()).toMatchObject({ fcmToken: first, localAPNSToken: isAndroid ? '' : first });
  register();
  await expectTokenCalls('POST  200', `DELETE ${first} 200`, 'POST  200');
  expect(slice().fcmToken).toBe(isAndroid ? 'install:token-2' : first);
});

test('a message in the foreground is shown and refreshes the list', async () => {
  await until('the list', () => slice().userNotifications.length > 0 && !isLoading());
  await notify('Crew changed');
  expect(phone.notifications.get(GENERAL)).toMatchObject(
    isAndroid ? { android: { channelId: GENERAL, smallIcon: 'ic_notification' } } : { ios: { threadId: GENERAL } },
  );
  await until('the entry', () => slice().userNotifications[0]?.subject === 'Crew changed' && !isLoading());
});

test('a message in the background is only shown', async () => {
  phone.setAppState('background');
  await notify('Mission approved');
  expect([isLoading(), slice().userNotifications[0]?.subject]).toEqual([false, 'Crew changed']);
  phone.setAppState('active');
});

test('a logout takes the token off the server and the device, and the message with it', async () => {
  const [before, token] = [await tokenCalls(), phone.pushToken];
  await press('Menu', 'Logout');
  await until('the login screen', () => navigation().getCurrentRoute()?.name === 'loginMain');
  await expectTokenCalls(...before, `DELETE ${token} 200`);
  expect([phone.pushToken, phone.notifications.size]).toEqual(['', 0]);
});

if (isAndroid)
  test('messages for a token that could not be ended are not shown, and the next registration gets the same token', async () => {
    const { pushMessages } = require('@/platform/pushMessages');
    const token = await pushMessages.register();
    phone.hasPushService = false;
    await expect(pushMessages.unregister()).rejects.toThrow();
    phone.hasPushService = true;
    phone.push({ notifee: '{"subject":"For who has left"}' });
    for (let look = 0; look < 10; look++) await until('a moment', () => true);
    expect([phone.notifications.size, await pushMessages.token()]).toEqual([0, token]);
  });

if (isAndroid)
  test('a build without its configuration file reports that and goes on without a token', async () => {
    phone.hasPushService = false;
    expect(await require('@/features/notifications/service/pushTokens').registerDeviceForMessaging()).toBe('');
    expect(phone.problems.splice(0)).toEqual([expect.stringContaining('Unable to get')]);
  });
