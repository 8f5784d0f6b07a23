import { act, renderHook } from '@testing-library/react';
import { useQuestion } from './useQuestion';

beforeEach(() => {
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
});

const question = {};
const pass = (seconds: number) => act(() => jest.advanceTimersByTime(seconds * 1000));

test('asks again even if only another request has ended, and never while one is under way', () => {
  const ask = jest.fn();
  const { rerender } = renderHook((props) => useQuestion({ question, isAnswered: false, ask, ...props }), {
    initialProps: { isAsking: true },
  });
  pass(60);
  expect(ask).toHaveBeenCalledTimes(1);
  rerender({ isAsking: false });
  pass(5);
  expect(ask).toHaveBeenCalledTimes(2);
  pass(10);
  expect(ask).toHaveBeenCalledTimes(3);
  rerender({ isAsking: true });
  pass(60);
  expect(ask).toHaveBeenCalledTimes(3);
});
