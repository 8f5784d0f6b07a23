import { isPlatformUrl } from './config';
import { evaluateNetworkState, getNetworkStateDescription } from './network';

const report = { isConnected: true, type: 'ethernet', details: null, isInternetReachable: true };

it('in a side-loaded app a wired connection counts only while Wi-Fi is on', () => {
  const isConnected = (change: object, isSideLoaded?: boolean) =>
    evaluateNetworkState({ ...report, ...change }, { isSideLoaded }).isConnected;
  expect([isConnected({}), isConnected({ type: 'unknown' }), isConnected({ isConnected: null })]).toEqual([
    true,
    false,
    false,
  ]);
  expect([
    isConnected({}, true),
    isConnected({ isWifiEnabled: true }, true),
    isConnected({ type: 'cellular' }, true),
  ]).toEqual([false, true, true]);
});

it('describes a state in one line', () => {
  const offline = { isConnected: false, type: 'none', details: null, isInternetReachable: false };
  expect(getNetworkStateDescription(offline)).toBe('Disconnected (type: none, internet: unreachable)');
  expect(getNetworkStateDescription({ ...report, type: '', isInternetReachable: null })).toBe(
    'Connected (type: unknown, internet: unknown)',
  );
});

it.each([
  ['http://localhost/mobileapi/user', true],
  ['http://localhost', true],
  ['http://localhost.evil.example/', false],
  ['http://localhost@evil.example/', false],
  ['http://ada@localhost/', false],
  ['http://localhost:81/', false],
  ['https://localhost/', false],
  ['//evil.example/', false],
  ['http://[', false],
])('the token may go to %s: %p', (address, expected) => {
  expect(isPlatformUrl(address)).toBe(expected);
});
