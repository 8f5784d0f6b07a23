import { createHash } from 'node:crypto';
import { fireEvent, screen } from '@testing-library/react-native/pure';
import { AppRegistry, Platform } from 'react-native';
import { runFlightLogSync, startFlightLogging, stopFlightLogging } from '@/features/flightLogs/actions';
import { control, phoneWith, press, see, startSignedIn, store, until } from './walk';

process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT = 'sld';

const phone = phoneWith<{
  fileTimes: Map<string, number>;
  filesRead: Set<string>;
  foldersWalked: Set<string>;
  channels: Map<string, unknown>;
  hasAllFilesAccess: boolean;
  notifications: Map<string, { body: string }>;
}>();
const onAndroid = Platform.OS === 'android' ? test : test.skip;

const SHARED = 'file:///storage/emulated/0';
const LOG = '0123456789abcdef'.repeat(65536);

const leaveLog = (folder: string, name: string) => {
  const steps = folder.split('/');
  for (const i of steps.keys())
    phone.files.set([SHARED, ...steps.slice(0, i + 1)].join('/'), Symbol.for('folder') as never);
  const uri = `${SHARED}/${folder}/${encodeURIComponent(name)}`;
  phone.files.set(uri, LOG);
  phone.fileTimes.set(uri, Date.now() - 1);
};

const slice = () => store().getState().FlightLoggingReducer;
const shown = () => [...phone.notifications.values()].map(({ body }) => body);
const runUntil = (what: string, isThere: () => boolean) =>
  until(what, () => isThere() || !store().dispatch(runFlightLogSync()));

const registered = jest.spyOn(AppRegistry, 'registerHeadlessTask');
let isServiceRunning = false;

beforeAll(async () => {
  phone.hasAllFilesAccess = true;
  await control('PATCH', 'organisations/12', { featureFlags: ['dummy-log-files'] });
  await startSignedIn();
});

test('text is appended to a file', async () => {
  const { files } = require('@/platform/files') as typeof import('@/platform/files');
  const path = `${files.documentsFolder}/lines.txt`;
  await files.appendText(path, 'one ');
  await files.appendText(path, 'two');
  expect(await files.readText(path)).toBe('one two');
});

onAndroid('the mode runs as a foreground service', async () => {
  store().dispatch(startFlightLogging());
  await until('the notification', () => shown().includes('Background flight log sync is running'));

  // The system runs this task for the service. Timers continue until it ends.
  const task = registered.mock.calls.find(([name]) => name.includes('foreground-service'))?.[1]();
  isServiceRunning = Boolean(task);
  task?.({}).then(() => {
    isServiceRunning = false;
  });
  await until('the task', () => isServiceRunning);
});

onAndroid('a log is copied, hashed and sent by the native side: its bytes never reach the script', async () => {
  const name = 'DJIFlightRecord_2026-03-01_[09-00-00].txt';
  leaveLog('DJI/dji.go.v4/FlightRecord', name);
  leaveLog('Android/data/dji.go.v5/files/FlightRecord', 'DJIFlightRecord_hidden.txt');
  await runUntil('the upload', () => slice().flightLogList[0]?.status === 'SYNCED');

  expect(slice().flightLogList).toMatchObject([{ name, size: String(LOG.length) }]);
  expect(shown()).toContain('Detected new flight log.');
  const { requests } = await control('GET', 'requests');
  expect(requests.filter(({ path }: { path: string }) => path.includes('flightLogs'))).toMatchObject([
    { status: 200, body: { files: [{ fileName: name, checksum: createHash('sha512').update(LOG).digest('hex') }] } },
    { status: 204, query: { fileName: [name] } },
  ]);
  // Every other way to read the bytes has no fake here, and would have failed the test.
  expect([...phone.filesRead].filter((uri) => phone.files.get(uri) === LOG)).toEqual([]);
  expect([...phone.foldersWalked].filter((uri) => uri.startsWith(SHARED))).toEqual([]);
});

onAndroid('the server knows the same bytes again by their checksum', async () => {
  leaveLog('DJI/dji.pilot/FlightRecord', 'DJIFlightRecord_again.txt');
  await runUntil('the check', () => slice().flightLogList[1]?.status === 'SYNCED');
  const { requests } = await control('GET', 'requests');
  expect(requests.filter(({ path }: { path: string }) => path.endsWith('flightLogs'))).toHaveLength(1);
});

onAndroid('a stop ends the service and its task', async () => {
  expect(isServiceRunning).toBe(true);
  store().dispatch(stopFlightLogging());
  await until('its end', () => !isServiceRunning && !shown().includes('Background flight log sync is running'));
});

onAndroid('the service keeps its channel when all are deleted, which may happen just as it starts', async () => {
  await require('@/features/notifications/sagas/wipeAllNotifications').wipeAllNotifications();
  expect([...phone.channels.keys()]).toEqual(['background-task']);
});

onAndroid("a test log is recorded in flight, counted in the review and sent as the flight's", async () => {
  const tap = async (text: string) => {
    await see(text);
    fireEvent.press(screen.getByText(text));
  };
  const confirm = async (name: string) => {
    await until(name, () => screen.queryByRole('button', { name }) !== null);
    fireEvent(screen.getByRole('button', { name }), 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
  };
  await tap('Dam survey');
  await confirm('Slide to Activate Mission');
  await confirm('Slide to Start Pre-Flight');
  await tap('Select Battery Set');
  await tap('Reconcile later');
  await see('3 / 3');
  await press('Next step');
  await confirm('Start Flight Timer');
  await see('Currently In-Flight');
  await press('Start flight logging');
  const recorded = () => [...phone.files].find(([uri]) => uri.includes('/dummyFlightLogs/'));
  await until('a line', () => String(recorded()?.[1]).includes('"Alpha"'));
  phone.fileTimes.set(recorded()?.[0] ?? '', Date.now() - 1000);
  await confirm('Slide to Stop Flight Timer');
  await see(/Flight Logs? Collected/);
  await see('Check For Logs');
  await until('the upload', () => {
    fireEvent.press(screen.getByRole('button', { name: 'Check For Logs' }));
    return slice().flightLogList.at(-1)?.status === 'SYNCED';
  });
  const { requests } = await control('GET', 'requests');
  expect(requests.findLast(({ path }: { path: string }) => path.endsWith('flightLogs')).query).toMatchObject({
    fileName: [expect.stringMatching(/\.csv$/)],
    missionId: ['1001'],
    flightId: [expect.stringMatching(/^\d+$/)],
  });
});
