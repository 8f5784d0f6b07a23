import { act, render, screen } from '@testing-library/react';
import { minute } from '@/testing/builders';
import { Stopwatch } from './Stopwatch';

const pass = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));
beforeEach(() => jest.useFakeTimers({ now: Date.parse(minute(59)) }));
afterEach(() => jest.useRealTimers());

test('shows the correct time at once, and again after the app was in the background', () => {
  render(<Stopwatch startTime={minute(0)} />);
  expect(screen.getByRole('timer').textContent).toBe('59:00');
  jest.setSystemTime(Date.parse(minute(61)));
  pass(500);
  expect(screen.getByRole('timer').textContent).toBe('01:01:00');
});

test("starts at zero if another device's clock has put the start in the future", () => {
  render(<Stopwatch startTime={minute(70)} />);
  pass(5000);
  expect(screen.getByRole('timer').textContent).toBe('00:05');
});

test('calls back for a test log only while one is being recorded', () => {
  const props = { startTime: minute(0), onInterval: jest.fn() };
  const { rerender, unmount } = render(<Stopwatch {...props} />);
  pass(10_000);
  expect(props.onInterval).not.toHaveBeenCalled();
  rerender(<Stopwatch {...props} dummyFlightLogging={{}} />);
  pass(4500);
  unmount();
  pass(10_000);
  expect(props.onInterval).toHaveBeenCalledTimes(3);
});
