import { network } from '.';
import type { NetworkReport } from './types';

const settings = {
  reachabilityUrl: 'http://localhost/reachable',
  unreachableInterval: 5000,
  reachableInterval: 60000,
  requestTimeout: 15000,
};

const answers = jest.fn<Promise<Response>, [string, RequestInit]>();
const reports: NetworkReport[] = [];
let stop = () => {};

const turnClock = (time: number) => jest.advanceTimersByTimeAsync(time);
const answer = (status: number) => answers.mockImplementation(async () => new Response(null, { status }));
const setOnline = (isOnline: boolean) => {
  jest.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
  window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
};

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(AbortSignal, 'timeout').mockImplementation((limit) => {
    const given = new AbortController();
    setTimeout(() => given.abort(), limit);
    return given.signal;
  });
  window.fetch = answers as typeof fetch;
  answer(204);
  network.configure(settings);
  stop = network.watch((report) => reports.push(report));
  await turnClock(0);
  answers.mockClear();
  reports.length = 0;
});

afterEach(() => {
  stop();
  jest.useRealTimers();
});

test('asks again after a minute, and every five seconds once the server is out of reach', async () => {
  await turnClock(59999);
  expect(answers).toHaveBeenCalledTimes(0);
  answer(200); // a login page of a hotel answers too
  await turnClock(1);
  expect(reports).toMatchObject([{ isConnected: false, isInternetReachable: false }]);

  await turnClock(4999);
  expect(answers).toHaveBeenCalledTimes(1);
  answer(204);
  await turnClock(1);
  expect(reports[1]).toMatchObject({ isConnected: true, isInternetReachable: true });
});

test('gives up a question after fifteen seconds', async () => {
  answers.mockImplementation(
    (_url, { signal }) => new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
  );
  await turnClock(60000 + 14999);
  expect(reports).toEqual([]);
  await turnClock(1);
  expect(reports).toMatchObject([{ isConnected: false }]);
});

test('a network that is switched off is seen at once', async () => {
  setOnline(false);
  expect(reports).toMatchObject([{ isConnected: false, type: 'none' }]);
  await turnClock(60000);
  expect(answers).toHaveBeenCalledTimes(0);
  setOnline(true);
  await turnClock(0);
  expect(await network.current()).toMatchObject({ isConnected: true, isInternetReachable: true });
});
