import { render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { appColors } from '@/core/palette';
import { FlightStatus } from '@/features/airspace/types';
import { AirspaceStatusIcon } from './AirspaceStatusIcon';
import { CircularIcon } from './CircularIcon';
import { IconCheck } from './IconCheck';
import { IconFA } from './IconFA';
import { currentName } from './ProIcon';

test.each([
  ['check', 'check'],
  ['times', 'xmark'],
  ['search', 'magnifying-glass'],
  ['exclamation-triangle', 'triangle-exclamation'],
  ['photo', 'image'],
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

const drawn = (icon: ReactElement) => render(icon).container.innerHTML;

test('an icon of our own needs no set', () => {
  expect(drawn(<IconFA name="drone-front" />)).toContain('<svg');
});

test.each([null, 'SOMETHING_NEW', 'constructor'])('the airspace status %s shows as NA', (status) => {
  const na = drawn(<AirspaceStatusIcon flightStatus={FlightStatus.NA} />);
  expect(drawn(<AirspaceStatusIcon flightStatus={status as FlightStatus} />)).toBe(na);
  expect(drawn(<AirspaceStatusIcon flightStatus={FlightStatus.CAN_FLY} />)).not.toBe(na);
});
