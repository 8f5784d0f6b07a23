import { screen } from '@testing-library/react-native/pure';
import { Platform, StatusBar } from 'react-native';
import { control, phoneWith, startSignedIn } from './walk';

const phone = phoneWith<{
  secrets: Map<string, string>;
  secretsInBackup: Set<string>;
  channels: Map<string, { id: string; hasService?: boolean }>;
  notifications: Map<string, { android?: { smallIcon: string } }>;
}>();

beforeAll(startSignedIn);

test('the status bar has dark icons over white, and no navigator overrules that', () => {
  expect(screen.UNSAFE_getAllByType(StatusBar).at(-1)?.props.barStyle).toBe('dark-content');
  const screens = screen.UNSAFE_getAllByType('RNSScreen' as never);
  expect(screens.filter(({ props }) => props.statusBarStyle)).toHaveLength(0);
});

test('the screens can learn where the keyboard is', () => {
  const { KeyboardProvider } = require('react-native-keyboard-controller');
  expect(screen.UNSAFE_getByType(KeyboardProvider).findAllByType('RNSScreen' as never)).not.toHaveLength(0);
});

test('times are written and read in any zone', () => {
  const { formatOrgDateTime } = require('@/core/orgDates');
  const instant = require('@/core/zones').instantOf('2026-04-05T02:30', 'Australia/Sydney');
  expect(formatOrgDateTime(instant, undefined, 'Asia/Kathmandu')).toMatch(/^2026-04-04 21:15 /);
  expect(formatOrgDateTime(instant, undefined, 'Mars/Olympus')).toBe('—');
});

test('a query without a reply is a failure of the network', async () => {
  await control('POST', 'rules', { path: '/graphql', times: 1, drop: true });
  const failure = await require('@/api/organisations')
    .fetchProjectList(7, {})
    .catch(require('@/api/queryFailure').convertQueryFailure);
  expect(failure).toMatchObject({ type: 'request', message: 'Network Error' });
});

test('a notification shows, and goes with the others although a service keeps its channel', async () => {
  const { localNotifications } = require('@/platform/localNotifications');
  phone.channels.set('service', { id: 'service', hasService: true });
  const channelId = await localNotifications.createChannel({ id: 'flights', name: 'Flights' });
  await localNotifications.show({ id: 'one', title: 'Flying', android: { channelId: channelId || 'flights' } });
  expect([...phone.notifications.keys()]).toEqual(['one']);
  if (Platform.OS === 'android') expect(phone.notifications.get('one')?.android?.smallIcon).toBe('ic_notification');

  await require('@/features/notifications/sagas/wipeAllNotifications').wipeAllNotifications();
  expect([...phone.channels.keys()]).toEqual(['service']);
  expect(phone.notifications.size).toBe(0);
});

if (Platform.OS === 'ios') {
  test('neither the device id nor a token goes with a backup', () => {
    expect([...phone.secrets.keys()]).toContain('device uniqueId');
    expect([...phone.secretsInBackup]).toEqual([]);
  });

  test("a stored path still leads to its file after an update has moved the app's folder", async () => {
    const { files } = require('@/platform/files');
    const today = `${files.documentsFolder}/site photo.jpg`;
    const stored = today.replace(/Application\/[^/]+/, 'Application/FFFFFFFF-0000-4000-8000-00000000000B');
    expect(stored).not.toBe(today);
    await files.writeText(today, 'picture');
    expect(await files.readText(stored)).toBe('picture');
    expect(await files.displayUrl(stored)).toBe(await files.displayUrl(today));
  });
}
