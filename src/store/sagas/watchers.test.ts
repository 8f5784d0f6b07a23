import { runSaga, stdChannel } from 'redux-saga';
import { call, delay, fork, spawn, take, takeEvery } from 'typed-redux-saga';
import { logoutUser } from '@/features/login/actions';
import { runOnce } from './runOnce';
import { startWatchers } from './startWatchers';
import { takeInSequence } from './takeInSequence';
import { withLogoutRace } from './withLogoutRace';

const run = (saga: () => Generator) => {
  const channel = stdChannel();
  const task = runSaga({ channel, dispatch: channel.put }, saga);
  return { send: (type: string, n = 0) => channel.put({ type, n } as never), task };
};

beforeEach(() => {
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
});

test('a watcher that fails starts again while the others go on', async () => {
  const handled: string[] = [];
  const { send } = run(function* () {
    yield* startWatchers({
      first: function* () {
        yield* takeEvery('a', function* () {
          handled.push('a');
          yield* call(() => Promise.reject(new Error('boom')));
        });
      },
      second: function* () {
        yield* takeEvery('b', function* () {
          yield* delay(10);
          handled.push('b');
        });
      },
    });
  });
  send('b');
  send('a');
  await jest.advanceTimersByTimeAsync(2000);
  send('a');
  send('b');
  await jest.advanceTimersByTimeAsync(10);
  expect(handled).toEqual(['a', 'b', 'a', 'b']);
});

test('takeInSequence handles one after the other and loses none, also after a failure', async () => {
  const log: string[] = [];
  const { send, task } = run(function* () {
    yield* takeInSequence(
      ['a', 'b'],
      function* ({ type, n }: { type: string; n: number }, suffix: string) {
        log.push(`${type}${n}${suffix}`);
        yield* delay(100);
        if (n === 2) throw new Error('boom');
        log.push('done');
      },
      '!',
    );
  });
  send('a', 1);
  send('b', 2);
  send('a', 3);
  await jest.advanceTimersByTimeAsync(300);
  expect(log).toEqual(['a1!', 'done', 'b2!', 'a3!', 'done']);
  task.cancel();
  send('a', 4);
  expect(log).toHaveLength(5);
});

test('work that stops when the user leaves takes no further step', () => {
  const next = jest.fn();
  const { send } = run(
    withLogoutRace(function* () {
      yield* take(logoutUser.type);
      yield* spawn(next);
    }),
  );
  send(logoutUser.type);
  expect(next).not.toHaveBeenCalled();
});

test('a saga that has joined such work takes no further step either', async () => {
  const next = jest.fn();
  const { send } = run(function* () {
    const hang = withLogoutRace(function* () {
      yield* delay(100);
    });
    const work = () => runOnce('work', hang);
    yield* fork(work);
    yield* call(
      withLogoutRace(function* () {
        yield* work();
        yield* spawn(next);
      }),
    );
  });
  send(logoutUser.type);
  await jest.advanceTimersByTimeAsync(200);
  expect(next).not.toHaveBeenCalled();
});
