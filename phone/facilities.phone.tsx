import { fireEvent, screen } from '@testing-library/react-native/pure';
import { AppRegistry, DeviceEventEmitter, Platform, StatusBar } from 'react-native';
import { UploadingStatus } from '@/features/settings/types';
import { control, goHome, navigation, phoneWith, press, see, signIn, startApp, store, until } from './walk';

// A side-loaded build for the public, with the keys of both outside services: only this kind uses every facility.
process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT = 'slp';
process.env.EXPO_PUBLIC_SENTRY_DSN = 'https://key@reports.example/1';
process.env.EXPO_PUBLIC_MIXPANEL_TOKEN = 'token';

const phone = phoneWith<{
  secrets: Map<string, string>;
  secretsInBackup: Set<string>;
  channels: Map<string, { id: string; hasService?: boolean }>;
  notifications: Map<string, { android?: { smallIcon: string } }>;
  isDrawerOpen: boolean;
  isLocationOff: boolean;
  crashService: { isRunning: boolean; user: object | null; events: object[] };
  productService: { isOptedIn: boolean; calls: [string, unknown][] };
  blocked: Set<string>;
  settingsPages: string[];
  links: string[];
  pagesVisited: string[];
  viewed: string[];
  systemDownloads: Map<number, object>;
  isAndroid9: boolean;
}>();
const isAndroid = Platform.OS === 'android';

const headlessTasks = jest.spyOn(AppRegistry, 'registerHeadlessTask');
const flip = (name: RegExp) => fireEvent.press(screen.getByRole('switch', { name }));

beforeAll(async () => {
  startApp();
  await press('Continue');
  await see(/improve the product/);
  flip(/improve the product/);
  await until('the consent', () => phone.productService.isOptedIn);
  await signIn();
});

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

test("dates are written in the phone's way if the organisation has no format", () => {
  expect(require('@/core/orgDates').getDeviceLocaleDateFormats().dateTimeFormat).toBe('DD/MM/YYYY hh:mm A');
});

test('the app is told when the keyboard opens and closes', () => {
  const heard = jest.fn();
  const stop = require('@/platform/keyboard').keyboard.watch(heard);
  for (const event of ['keyboardDidShow', 'keyboardDidHide']) DeviceEventEmitter.emit(event, {});
  stop();
  expect(heard.mock.calls).toEqual([[true], [false]]);
});

test('an alert waits until the app is in front', async () => {
  phone.setAppState('background');
  const answer = require('@/platform/alerts').alerts.show('Late', 'It was raised in the background.');
  await until('a moment', () => true);
  expect(phone.alerts).not.toContain('Late');
  phone.setAppState('active');
  await answer;
  expect(phone.alerts).toContain('Late');
});

test('a failed request for the position says why', async () => {
  const { position } = require('@/platform/position') as typeof import('@/platform/position');
  phone.isLocationOff = true;
  await expect(position.current()).rejects.toMatchObject({ code: 2 });
  expect(await new Promise((failed) => position.watch(() => {}, failed))).toMatchObject({ code: 2 });
  phone.isLocationOff = false;
});

if (isAndroid)
  test('a backup is written where the person can find it, and an old one removed', async () => {
    const folder = 'file:///storage/emulated/0/Android/data/app.orvane/files/Backups/';
    const backups = () => [...phone.files].filter(([uri]) => uri.startsWith(folder)).map(([, text]) => text);
    const { cleanupBackupData, saveStateBackup } = require('@/features/missionSync/service/saveStateBackup');
    phone.files.set(folder + encodeURIComponent('2020-01-01T00:00:00Z.json'), 'old');
    expect(await saveStateBackup('new')).toMatchObject({ saved: true });
    expect(backups()).toContain('"new"');
    await cleanupBackupData();
    expect(backups()).not.toContain('old');
  });

test('a query without a reply is a failure of the network', async () => {
  await control('POST', 'rules', { path: '/graphql', times: 1, drop: true });
  const failure = await require('@/api/organisations')
    .fetchProjectList(7, {})
    .catch(require('@/api/queryFailure').convertQueryFailure);
  expect(failure).toMatchObject({ type: 'request', message: 'Network Error' });
});

test('a notification is shown, and removed with the others although a service keeps its channel', async () => {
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

test('"Continue" in a reminder works while the app is in the background', async () => {
  const detail = { notification: { id: 'reminder' }, pressAction: { id: 'continue-flying' } };
  const actionPress = { type: 2, detail };
  phone.isDrawerOpen = isAndroid;
  const task = headlessTasks.mock.calls.find(([name]) => name === 'app.notifee.notification-event')?.[1]();
  if (isAndroid) await task?.(actionPress);
  else DeviceEventEmitter.emit('app.notifee.notification-event-background', actionPress);
  await until('the drawer to close', () => !phone.isDrawerOpen);
});

test('the outside services learn who has signed in, and a failure is reported without the token', async () => {
  expect(phone.productService.calls).toEqual(
    expect.arrayContaining([
      ['identify', '7'],
      ['set', { environment: 'slp' }],
      ['track', 'login'],
    ]),
  );
  expect(phone.crashService).toMatchObject({ isRunning: true, user: { id: '7' } });

  await control('POST', 'rules', { path: '/mobileapi/enhancedHelp', times: 1, status: 500 });
  const headers = { Authorization: 'Bearer secret' };
  await expect(require('@/api/enhancedHelp').getEnhancedHelp(headers)).rejects.toThrow();
  expect(phone.problems.splice(0)).toHaveLength(1);
  require('@/core/logging').logMessage('Odd', 'warning');
  const sent = () => JSON.stringify(phone.crashService.events);
  await until('the reports', () => sent().includes('"OV_context":"getEnhancedHelp"') && sent().includes('Odd'));
  expect(sent()).not.toContain('Bearer');
});

test("a permission that the system no longer asks for leads to the system's settings", async () => {
  const [held, row] = isAndroid ? ['notifications', 'PUSH NOTIFICATIONS'] : ['camera', 'CAMERA'];
  phone.granted.delete(held);
  phone.granted.delete('android.permission.POST_NOTIFICATIONS');
  phone.blocked.add(isAndroid ? 'alarm' : 'camera');
  await press('Menu', 'Device Permissions', `${row}: allow`);
  await until('the page', () => phone.settingsPages.length > 0);
  if (isAndroid) {
    await press('READ EXTERNAL STORAGE: allow');
    await until('the second page', () => phone.settingsPages.length > 1);
    phone.blocked.add('android.permission.CAMERA');
    navigation().navigate('cameraView');
    await until('the third page', () => phone.settingsPages.length > 2);
  }
  expect(phone.settingsPages).toEqual(isAndroid ? ['alarms', 'all files', 'app'] : ['app']);
  await goHome();
});

test('the settings open a link and send a debug report', async () => {
  await press('Menu', 'Settings');
  await see(/^API: \d/);
  fireEvent.press(screen.getByRole('link', { name: 'Privacy Policy' }));
  await press('Send a Debug Report to Support', 'Yes');
  await see('SUCCESS');
  expect(phone.links).toEqual(['https://aerowynd.example/privacy-policy']);
  store().dispatch(require('@/features/settings/actions').updateUploadingStatus(UploadingStatus.NOT_START));
  await goHome();
});

test('a release is described, and on Android downloaded by the system for the installer', async () => {
  navigation().navigate('about');
  await press('Upgrade available. Release Notes');
  await see('99.0.0');
  if (!isAndroid) return press('Cancel');
  await press('Upgrade');
  await until('the installer', () => phone.viewed.length > 0);
  expect(phone.viewed).toEqual(['content://downloads/all_downloads/1']);

  const download = (path: string, limit: number) =>
    require('@/platform/fileTransfer').fileTransfer.downloadBySystem({
      url: `${process.env.EXPO_PUBLIC_BASE_URL}${path}`,
      headers: {},
      path: '/storage/emulated/0/Download/other.apk',
      limit,
    });
  await expect(download('/mobileapi/enhancedHelp', 30000)).rejects.toThrow('The download failed (401)');
  await expect(download('/reachable', 0)).rejects.toThrow('took too long');
  expect([...phone.systemDownloads.keys()]).toEqual([1, 2]);
});

if (isAndroid)
  test('on Android 9 a release is downloaded once the app may store files', async () => {
    const level = jest.replaceProperty(require('@/platform/deviceInfo').deviceInfo, 'apiLevel', 28);
    phone.isAndroid9 = true;
    phone.blocked.add('android.permission.WRITE_EXTERNAL_STORAGE');
    await press('Upgrade available. Release Notes', 'Upgrade');
    await see('Allow access to the storage to download the update');
    expect(phone.settingsPages.at(-1)).toBe('app');

    phone.blocked.clear();
    await press('Upgrade available. Release Notes', 'Upgrade');
    await until('the installer', () => phone.viewed.length > 1);
    level.restore();
  });

if (Platform.OS === 'ios') {
  test('a backup of the phone contains neither the device id nor a token', () => {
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
    await files.copy(stored, `${files.cacheFolder}/copy.jpg`);
    expect(await files.readText(`${files.cacheFolder}/copy.jpg`)).toBe('picture');
    expect(await files.displayUrl(stored)).toBe(await files.displayUrl(today));
  });
}

test('a logout makes both services forget the person, and each stops when its consent is taken back', async () => {
  await goHome();
  await press('Menu', 'Logout');
  await see('TAP TO START');
  await until('the end of the session', () => phone.pagesVisited.some((url) => url.includes('id_token_hint')));
  expect(phone.crashService.user).toBeNull();
  expect(phone.productService.calls.map(([name]) => name)).toContain('reset');
  flip(/improve the product/);
  flip(/performance and stability/);
  await until('both to stop', () => !phone.crashService.isRunning && !phone.productService.isOptedIn);
});
