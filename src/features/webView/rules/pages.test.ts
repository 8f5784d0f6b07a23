import { WEBVIEW_BASE_URL } from '@/core/config';
import { readReport } from './pageReports';
import { leadsBackToApp, trustedOrigin } from './pages';

const OPENED = 'https://desk.example/nzl/airspace-authorisation/812';

test.each([
  ['https://desk.example', true],
  ['https://DESK.example:443/other?x#y', true],
  [`${WEBVIEW_BASE_URL}/webview/second`, true],
  ['http://desk.example/nzl', false],
  ['https://desk.example:8443/nzl', false],
  ['https://desk.example.evil.example/', false],
  ['https://sub.desk.example/', false],
  ['https://desk.example@evil.example/', false],
  ['https://evil.example/https://desk.example', false],
  ['blob:https://desk.example/1', false],
  ['null', false],
  ['', false],
])('a page at "%s" is trusted: %s', (address, isTrusted) => {
  expect(trustedOrigin(address, OPENED) !== null).toBe(isTrusted);
});

test('a page is trusted only if it has an origin that the app opened and, in a release, uses https', () => {
  expect(trustedOrigin(OPENED)).toBeNull();
  expect(trustedOrigin('data:text/html,a', 'data:text/html,a')).toBeNull();
  expect(trustedOrigin('http://desk.example', 'http://desk.example', true)).toBeNull();
  expect(trustedOrigin(OPENED, OPENED, true)).toBe('https://desk.example');
});

test('only the exact last segment leads back', () => {
  const ends = ['/redirect-to-orvane', '/redirect-to-orvane/', '/redirect-to-orvane?a', '/no-redirect-to-orvane'];
  expect(ends.map((end) => leadsBackToApp(OPENED + end))).toEqual([true, false, false, false]);
});

test.each([
  ['{"kcRefresh":"x"}', { refreshToken: 'x' }],
  ['{"kcRefresh":{"a":1}}', {}],
  ['{"kcRefresh":""}', {}],
  ['"text"', {}],
  ['{}', null],
  ['null', null],
  ['7', null],
  ['no JSON', null],
])('the message %s', (text, report) => {
  expect(readReport(text)).toEqual(report);
});
