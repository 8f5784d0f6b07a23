import { take } from 'typed-redux-saga';
import { deviceInfo } from '@/platform/deviceInfo';
import { network } from '@/platform/network';
import { position } from '@/platform/position';
import type { RootState } from '@/store/rootState';
import { startApp } from '@/testing/startApp';
import { startLocation, stopLocation } from '../actions';
import { getDeviceLocation, getDeviceUniqueId, getNetworkConnected } from '../selectors';
import { deviceRoot } from './root';

// The real module would restore the real `fetch`, which these tests replace with a fake server.
jest.mock('@/platform/network/cutRequests', () => ({ cutRequests: () => {} }));

const getDevice = (state: RootState) => state.NativeCapabilitiesReducer;
const tick = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

let answersProbe = true;

/** Starts the watchers. From then on, the tests move the clock themselves. */
const start = async () => {
  const app = await startApp(
    [
      function* () {
        yield* take('start');
        yield* deviceRoot();
      },
    ],
    {},
  );
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  app.dispatch({ type: 'start' });
  return app;
};

beforeEach(() => {
  answersProbe = true;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    if (!answersProbe) throw new TypeError('Failed to fetch');
    return new Response(null, { status: 204 });
  });
  network.configure({
    reachabilityUrl: 'http://localhost/reachable',
    unreachableInterval: 5000,
    reachableInterval: 60000,
    requestTimeout: 15000,
  });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
  window.device.network.setOffline(false);
  window.device.info.set({});
});

test('only changes of the connection are reported', async () => {
  window.device.network.setOffline(true);
  const { select } = await start();
  await tick(10000);
  expect(select(getDevice)).toMatchObject({ isConnected: false, disconnectionLogs: [] });

  window.device.network.setOffline(false);
  await tick();
  expect(select(getNetworkConnected)).toBe(true);

  window.device.network.setOffline(true);
  await tick(10000);
  expect(select(getDevice)).toMatchObject({ isConnected: false, disconnectionLogs: [{}] });
});

test('on old Android versions a connection counts only if a probe succeeds, or from the next poll on', async () => {
  window.device.info.set({ os: 'android', apiLevel: 25 });
  const report = { isConnected: true, type: 'wifi', details: null, isInternetReachable: true } as const;
  jest.spyOn(network, 'current').mockResolvedValue(report as unknown as Awaited<ReturnType<typeof network.current>>);
  jest.spyOn(network, 'watch').mockReturnValue(() => {});
  answersProbe = false;
  const { select } = await start();
  await tick(5000);
  expect(select(getDevice)).toMatchObject({ isConnected: false, disconnectionLogs: [{}] });
  await tick(10000);
  expect(select(getNetworkConnected)).toBe(true);
});

test('only one watch of the position runs, until it is stopped', async () => {
  const { dispatch, select } = await start();
  const watch = jest.spyOn(position, 'watch');
  const latitude = () => select(getDeviceLocation).coordinates.latitude;
  const move = async (to: number) => {
    window.device.position.set({ latitude: to, longitude: 5 });
    await tick(5000);
  };

  window.device.position.fail(2);
  dispatch(startLocation());
  await tick();
  dispatch(startLocation());
  expect(watch).toHaveBeenCalledTimes(2);
  await move(1);
  expect(latitude()).toBe(1);
  window.device.position.fail(3);
  await move(2);
  expect(latitude()).toBe(2);

  dispatch(stopLocation());
  await move(3);
  expect(latitude()).toBe(2);

  dispatch(startLocation());
  await tick();
  await move(4);
  expect(latitude()).toBe(4);
});

test('the id of a phone that has not been unlocked yet is requested again', async () => {
  jest.spyOn(deviceInfo, 'uniqueId').mockRejectedValueOnce(new Error('locked')).mockResolvedValue('phone-1');
  const { select } = await start();
  await tick(2000);
  expect(select(getDeviceUniqueId)).toBe('phone-1');
});
