import { render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { appColors } from '@/core/palette';
import { CircularIcon } from './CircularIcon';
import { IconCheck } from './IconCheck';
import { currentName } from './ProIcon';

test.each([
  ['check', 'check'],
  ['times', 'xmark'],
  ['search', 'magnifying-glass'],
  ['exclamation-triangle', 'triangle-exclamation'],
  ['no such icon', 'question'],
])('the free font knows %s as %s', (name, current) => expect(currentName(name)).toBe(current));

const fillOf = (icon: ReactElement) => {
  const box = render(icon).container.firstElementChild;
  return box && getComputedStyle(box).backgroundColor;
};

test('badges show by their fill whether something is fulfilled', () => {
  expect(fillOf(<IconCheck />)).toBe('rgb(164, 164, 164)');
  expect(fillOf(<IconCheck isFulfilled />)).toBe('rgb(48, 212, 85)');
  expect(fillOf(<CircularIcon isFulfilled backgroundColor={appColors.black} />)).toBe('rgb(48, 212, 85)');
  expect(fillOf(<CircularIcon text="12" fulfilledBackgroundColor={appColors.black} />)).toBe('rgb(255, 255, 255)');
});
