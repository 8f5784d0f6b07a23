import { screen } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';
import { runFlightLogSync } from '@/features/flightLogs/actions';
import { control, goHome, navigation, phoneWith, press, see, startSignedIn, store, until } from './walk';

process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT = 'sld';

const phone = phoneWith<{
  fileTimes: Map<string, number>;
  hasAllFilesAccess: boolean;
  pickers: { answer(result: object): void }[];
}>();
const [onAndroid, onIos] = Platform.OS === 'android' ? [test, test.skip] : [test.skip, test];

const BANNER = /Tap to grant permissions/;
const PAST_DAY = Date.parse('2024-05-06T12:00:00Z');

const leaveLog = (time: number) => {
  let uri = 'file:///storage/emulated/0';
  for (const folder of ['DJI', 'dji.go.v4', 'FlightRecord']) {
    uri += `/${folder}`;
    phone.files.set(uri, Symbol.for('folder') as never);
  }
  uri += `/DJIFlightRecord_${time}.txt`;
  phone.files.set(uri, `Flight at ${time}`);
  phone.fileTimes.set(uri, time);
};
const returnWithAccess = (isGranted: boolean) => {
  phone.setAppState('background');
  phone.hasAllFilesAccess = isGranted;
  phone.setAppState('active');
};
const isDisabled = (name: string) => Boolean(screen.queryByRole('button', { name, disabled: true }));

beforeAll(async () => {
  await control('PATCH', 'organisations/12', { featureFlags: ['rpaLogCollection'] });
  await startSignedIn();
});

onAndroid('flight logging starts once access is given, and counts what it finds', async () => {
  await press('Menu', 'Flight Logging');
  await see(BANNER);
  expect(isDisabled('Start Flight Logging')).toBe(true);
  returnWithAccess(true);
  await until('the banner to go', () => !screen.queryByText(BANNER) && !isDisabled('Start Flight Logging'));
  await press('Start Flight Logging');
  await see(/Flight logging started from/);

  leaveLog(Date.now() - 1);
  const runUntil = (what: string, isThere: () => boolean) =>
    until(what, () => isThere() || !store().dispatch(runFlightLogSync()));
  await runUntil('the log', () => Boolean(screen.queryByLabelText('1 Flight Logs Collected')));
  await runUntil('its upload', () => !isDisabled('Stop Flight Logging'));
  await press('Stop Flight Logging');
  await see('Start Flight Logging');
  await goHome();
});

onAndroid('the logs of a past day are found and uploaded', async () => {
  leaveLog(PAST_DAY);
  await press('Menu', 'Collect All Logs');
  for (const date of [/Start Date/, /End Date/]) {
    await press(date);
    await until('the picker', () => phone.pickers.length > 0);
    phone.pickers.shift()?.answer({ action: 'dateSetAction', timestamp: PAST_DAY, utcOffset: 0 });
  }
  await until('both dates', () => !isDisabled('Search'));
  await control('POST', 'rules', { path: '/mobileapi/flightLogs/preSyncCheck', delayMs: 1000 });
  await press('Search');
  await see(/May 0[67] 2024 - /);
  await see('Found 1 unidentified flight logs for the search period.');
  await press('UPLOAD', 'DONE');
  await see('100.00%');

  returnWithAccess(false);
  await see('Grant Permissions');
  await goHome();
});

onIos('no logs are collected, and nobody is asked for access', async () => {
  await press('Menu');
  await until('the entries', () => isDisabled('Flight Logging') && isDisabled('Collect All Logs'));
  await press(/Close menu/);
  navigation().navigate('flightLogging');
  await see('Flight Logs Collected');
  expect([screen.queryByText(BANNER), isDisabled('Start Flight Logging')]).toEqual([null, true]);
  navigation().navigate('historicalFlight');
  await see(/No permission to access the flight logs/);
  await goHome();
});
