import { waitFor } from '@testing-library/react';
import { alerts } from '@/platform/alerts';
import { position } from '@/platform/position';
import { startApp } from '@/testing/startApp';
import { getGeoPositionFromOtherSource, getLocationEnabledStatus } from '../selectors';
import { requestFilesystemPermission } from './filePermissions';
import { createGeolocationService, getLocationPromise } from './geolocation';
import { requestLocationPermissions } from './locationPermissions';
import { getPermissionList } from './permissionList';

let app: Awaited<ReturnType<typeof startApp>>;
let answer: (text: string | null) => void;
const prompt = jest.spyOn(alerts, 'show');
const prompted = (times: number) => waitFor(() => expect(prompt).toHaveBeenCalledTimes(times));

beforeEach(async () => {
  app = await startApp([], {});
  window.device.permissions.set({});
  window.device.info.set({ os: 'android', apiLevel: 34 });
  window.device.position.set({ latitude: 1, longitude: 2 });
  prompt.mockReset().mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
});
afterAll(() => window.device.info.set({}));

test('after a refusal the app no longer asks by itself; a tap asks, and a second tap shares the answer', async () => {
  const automatic = requestLocationPermissions({ automatic: true });
  await prompted(1);
  const tap = requestLocationPermissions();
  answer(null);
  expect(await automatic).toEqual({ enabled: false, backgroundEnabled: false });

  await prompted(2);
  const secondTap = requestLocationPermissions();
  answer('Not now');
  expect(await tap).toEqual({ enabled: false, backgroundEnabled: false });
  expect(await secondTap).toEqual(await tap);
  await requestLocationPermissions({ automatic: true });
  expect(prompt).toHaveBeenCalledTimes(2);

  const third = requestLocationPermissions();
  await prompted(3);
  answer('Continue');
  await prompted(4);
  answer('Not now');
  expect(await third).toEqual({ enabled: true, backgroundEnabled: false });
  expect(app.select(getLocationEnabledStatus)).toBe(true);
  expect(prompt.mock.calls.map(([title]) => title)).toEqual([
    ...Array(3).fill('Use Your Location'),
    'Record Location During Flights',
  ]);
});

test('before API level 29 there is no separate question about the position in the background', async () => {
  window.device.info.set({ os: 'android', apiLevel: 28 });
  const request = requestLocationPermissions();
  await prompted(1);
  answer('Continue');
  expect(await request).toEqual({ enabled: true, backgroundEnabled: true });
});

test('the rows of the permissions screen have readable names, and each requests its own permission', async () => {
  const rows = await getPermissionList();
  expect(rows.map(({ name }) => name)).toEqual([
    'ACCESS FINE LOCATION',
    'ACCESS BACKGROUND LOCATION',
    'POST NOTIFICATIONS',
  ]);
  expect(await rows[2]?.request()).toBe(true);
  expect((await getPermissionList())[2]?.value).toBe('granted');
});

test("if the user refuses the explanation, the system's settings do not open", async () => {
  const request = requestFilesystemPermission();
  await prompted(1);
  answer('Not now');
  expect(await request).toBe(false);
});

test('after three failed retries a screen drops the lost position, but the next screen starts with it', async () => {
  const service = createGeolocationService(true);
  const end = service.arm(true, false);
  await waitFor(() => expect(service.getState()).toMatchObject({ hasValidLocation: true, coordinate: [2, 1] }));
  const before = service.getState();
  window.device.position.set({ latitude: 1, longitude: 2 });
  expect(service.getState()).toBe(before);

  const retry = jest.spyOn(position, 'current');
  for (let failure = 1; failure <= 4; failure++) {
    expect(service.getState()).toBe(before);
    window.device.position.fail(2, 'No satellites');
    await Promise.allSettled(retry.mock.results.map(({ value }) => value));
  }
  expect(retry).toHaveBeenCalledTimes(3);
  expect(service.getState()).toMatchObject({ gpsEnabled: true, hasValidLocation: false, error: 'No satellites' });
  expect(app.select(getGeoPositionFromOtherSource)).toBeNull();
  expect(createGeolocationService(true).getState().coordinate).toEqual([2, 1]);
  end();
});

test('there is a position only while the permission is granted', async () => {
  const service = createGeolocationService(true);
  service.arm(false, false)();
  expect(service.getState()).toMatchObject({ error: 'No Permission', gpsEnabled: false });

  const end = service.arm(true, true);
  await waitFor(() => expect(service.getState()).toMatchObject({ hasValidLocation: true, backgroundGpsEnabled: true }));
  const retry = jest.spyOn(position, 'current').mockClear();
  window.device.position.fail(1, 'Denied');
  expect(service.getState()).toMatchObject({ error: 'Denied', gpsEnabled: false, hasValidLocation: false });
  expect(retry).not.toHaveBeenCalled();
  end();

  await expect(getLocationPromise()).rejects.toMatchObject({ gpsEnabled: false, error: 'Denied' });
  window.device.position.fail(3);
  await expect(getLocationPromise()).rejects.toMatchObject({ gpsEnabled: true });
});
