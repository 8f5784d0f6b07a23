import { position } from '.';

const METRE = 1 / 111195; // in degrees of latitude

test('a watch reports moves of enough metres, no more often than asked for, and never loses the last one', () => {
  jest.useFakeTimers();
  const north: number[] = [];
  const errors: number[] = [];
  const stop = position.watch(
    ({ coords }) => north.push(Math.round(coords.latitude / METRE)),
    ({ code }) => errors.push(code),
    { distanceFilter: 5, interval: 5000, fastestInterval: 5000 },
  );
  const move = (metres: number) => window.device.position.set({ latitude: metres * METRE, longitude: 0 });

  move(0);
  move(100);
  move(200);
  expect(north).toEqual([0]);
  jest.advanceTimersByTime(5000);
  expect(north).toEqual([0, 200]);

  jest.advanceTimersByTime(5000);
  move(204);
  window.device.position.fail(1);
  move(206);
  expect(north).toEqual([0, 200, 206]);
  expect(errors).toEqual([1]);

  move(300);
  stop();
  jest.advanceTimersByTime(5000);
  expect(north).toEqual([0, 200, 206]);
  jest.useRealTimers();
});
