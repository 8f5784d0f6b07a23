import type { OrvaneRelease } from '../types';
import { appHasNewerVersion, findCompatibleRelease } from './releases';

test.each([
  ['5.12.0.1234', '5.13.0', true],
  ['5.12.0.1234', '5.12.0', false],
  ['5.12.0.1234', '5.12.0.1300', true],
  ['5.12.0', '4.99', false],
  ['2.0.2', '2.0-beta.3', true],
  ['loading', '0.1', true],
])('over %s the release %s is newer: %s', (current, candidate, expected) => {
  expect(appHasNewerVersion(current, candidate)).toBe(expected);
});

test('the newest release for the build and the device is offered, the first of equal ones', () => {
  const releases = [
    { version: '5.1.0', flavour: 'SLD', download: 'a' },
    { version: '5.2.0', flavour: 'sld', minimumSdk: 29, download: 'b' },
    { version: '5.1.0', flavour: 'sld', minimumSdk: null, download: 'c' },
    { version: '9.0.0', flavour: 'slp', download: 'd' },
    { version: '9.0.0', download: 'e' },
  ] as OrvaneRelease[];
  const offered = (flavour: string, apiLevel: number) => findCompatibleRelease(releases, flavour, apiLevel)?.download;
  expect([offered('sld', 29), offered('sld', 28), offered('sld', 0), offered('prod', 33)]).toEqual([
    'b',
    'a',
    'a',
    undefined,
  ]);
});
