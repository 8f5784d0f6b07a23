import { fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { backButton } from '@/platform/backButton';
import { DataTimePicker } from './DataTimePicker';

const NOW = new Date('2026-12-26T09:30:00Z');
beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

type Props = Partial<ComponentProps<typeof DataTimePicker>>;
const show = (props: Props = {}) => {
  const done = jest.fn();
  const cancelled = jest.fn();
  const picker = (more: Props = {}) => (
    <DataTimePicker
      isVisible
      timeZone="UTC"
      onDatePickerDone={done}
      onDatePickerCancel={cancelled}
      {...{ ...props, ...more }}
    />
  );
  const { rerender } = render(picker());
  return { done, cancelled, update: (more: Props) => rerender(picker(more)) };
};

const field = (label: string) => screen.queryByLabelText<HTMLInputElement>(label, { selector: 'input' });
const answer = (label: string, value: string) => {
  const input = field(label);
  if (!input) throw new Error(`${label} is not asked for`);
  fireEvent.change(input, { target: { value } });
  fireEvent.click(screen.getByText('OK'));
};

test('asks for the day, then for the time, in the given zone', () => {
  const { done } = show({ timeZone: 'Pacific/Auckland' });
  answer('Date', '2026-12-31');
  expect(done).not.toHaveBeenCalled();
  answer('Time', '08:15');
  expect(done.mock.calls).toEqual([[new Date('2026-12-30T19:15:00Z')]]);
});

test('after an answer it does not open again until it has been hidden', () => {
  const { done, cancelled, update } = show();
  answer('Date', '2026-12-31');
  fireEvent.click(screen.getByText('Cancel'));
  expect(cancelled).toHaveBeenCalledTimes(1);
  expect(done).not.toHaveBeenCalled();

  update({ isDateMode: true });
  expect(field('Date')).toBeNull();
  update({ isVisible: false });
  update({ isVisible: true, isDateMode: true });
  answer('Date', '2027-01-02');
  expect(done.mock.calls).toEqual([[new Date('2027-01-02T09:30:00Z')]]);
  expect(field('Time')).toBeNull();
});

test('the back button closes the picker, and not the dialog or screen beneath it', () => {
  const beneath = jest.fn(() => true);
  const stop = backButton.watch(beneath);
  const pressBack = () => {
    fireEvent.keyDown(document, { key: 'Escape' });
    fireEvent.keyUp(document, { key: 'Escape' });
  };
  const { cancelled } = show();
  answer('Date', '2026-12-31');
  pressBack();
  expect(beneath).not.toHaveBeenCalled();
  expect(cancelled).toHaveBeenCalledTimes(1);

  pressBack();
  expect(beneath).toHaveBeenCalledTimes(1);
  stop();
});

test.each<[string, Props, string, string, string]>([
  ['from now on', {}, '2026-12-26', '2040-01-31', '2026-12-26'],
  ['until now', { isBackward: true }, '2020-02-01', '2026-12-26', '2026-12-26'],
  [
    'between given days',
    { minimumDate: new Date('2026-01-01'), maximumDate: new Date('2026-02-01') },
    '2026-01-01',
    '2026-02-01',
    '2026-02-01',
  ],
])('offers days %s, and begins with one of them', (_, props, first, last, shown) => {
  show(props);
  expect([field('Date')?.min, field('Date')?.max, field('Date')?.value]).toEqual([first, last, shown]);
});
