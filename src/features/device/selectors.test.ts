import type { RootState } from '@/store/rootState';
import { getDeviceDimensions, getHasUsableGpsFix } from './selectors';
import { initialNativeCapabilitiesState, type NativeCapabilitiesState } from './types';

const stateWith = (fields: Partial<NativeCapabilitiesState>) =>
  ({ NativeCapabilitiesReducer: { ...initialNativeCapabilitiesState, ...fields } }) as RootState;

afterEach(() => jest.useRealTimers());

test.each<[string, [number | null, number | null], number | null, number | null, boolean]>([
  ['none', [null, null], null, null, false],
  ['one at 0, 0', [0, 0], 5, 0, false],
  ['one on the equator', [5, 0], 5, 0, true],
  ['one just exact enough', [5, 5], 100, 0, true],
  ['one not exact enough', [5, 5], 100.5, 0, false],
  ['one that does not say how exact it is', [5, 5], null, 0, true],
  ['one just young enough', [5, 5], 5, 120_900, true],
  ['one too old', [5, 5], 5, 121_000, false],
  ['one of a clock that is ahead', [5, 5], 5, -60_000, true],
])('a position that is good enough for planning: %s', (_, [longitude, latitude], accuracy, age, usable) => {
  jest.useFakeTimers({ now: 1_000_000_000 });
  const position = { longitude, latitude, accuracy } as NativeCapabilitiesState['location']['position'];
  const timeStamp = age === null ? null : Date.now() - age;
  const state = stateWith({ location: { position, timeStamp, coordinates: { longitude, latitude } } });
  expect(getHasUsableGpsFix(state)).toBe(usable);
});

test('there are always dimensions', () => {
  expect(getDeviceDimensions(stateWith({})).window.width).toEqual(expect.any(Number));
});
