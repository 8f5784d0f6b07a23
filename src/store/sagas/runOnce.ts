import type { Task } from 'redux-saga';
import { call, join, type SagaGenerator, spawn } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';

const getRunning = sessionPart(() => new Map<string, Task>());

/**
 * Runs work that never throws once at a time: who asks for the same `name` meanwhile waits for that run and gets its result.
 * The run goes on when the one who asked for it is cancelled.
 *
 * A run that was joined may have begun on a connection that is gone. Where it `leavesWork`, one more follows, which all who
 * had joined share.
 */
export function* runOnce<Result>(
  name: string,
  work: () => SagaGenerator<Result>,
  leavesWork?: (result: Result) => SagaGenerator<boolean> | boolean,
): SagaGenerator<Result> {
  const running = getRunning();
  const known = running.get(name);
  // A run that ended with nobody waiting for it is still noted.
  const task = known?.isRunning() ? known : yield* spawn(work);
  running.set(name, task);
  const result = (yield* join(task)) as Result;
  if (task !== known || !leavesWork || !(yield* call(leavesWork, result))) return result;
  return yield* runOnce(name, work);
}
