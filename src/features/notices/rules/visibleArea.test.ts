import type { Bounds } from '@/platform/map/types';
import { needsNoticeFetch } from './visibleArea';

const METRE = 1 / 111195;

test.each<[string, Bounds, boolean]>([
  ['a move of 99 m', [-1, -1 + 99 * METRE, 1, 1 + 99 * METRE], false],
  ['a move of 101 m', [-1, -1 + 101 * METRE, 1, 1 + 101 * METRE], true],
  ['twice the area', [-2, -1, 2, 1], false],
  ['more than twice the area', [-2.1, -1, 2.1, 1], true],
  ['a quarter of the area', [-0.5, -0.5, 0.5, 0.5], false],
  ['less than a quarter', [-0.4, -0.5, 0.4, 0.5], true],
])('notices are fetched again after %s: %j, %s', (_, visible, expected) => {
  expect(needsNoticeFetch(visible, [-1, -1, 1, 1])).toBe(expected);
});
