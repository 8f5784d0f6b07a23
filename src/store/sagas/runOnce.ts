import type { Task } from 'redux-saga';
import { call, join, type SagaGenerator, spawn } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';

const getRunning = sessionPart(() => new Map<string, Task>());

/**
 * Runs `work`, which must not throw, once at a time. A caller with the same `name` waits for that run and gets its
 * result. The run goes on if its caller is cancelled. If a joined run `leavesWork`, as when offline, one more follows.
 */
export function* runOnce<Result>(
  name: string,
  work: () => SagaGenerator<Result>,
  leavesWork?: (result: Result) => SagaGenerator<boolean> | boolean,
): SagaGenerator<Result> {
  const running = getRunning();
  const known = running.get(name);
  // The noted run may already have ended.
  const task = known?.isRunning() ? known : yield* spawn(work);
  running.set(name, task);
  const result = (yield* join(task)) as Result;
  if (task !== known || !leavesWork || !(yield* call(leavesWork, result))) return result;
  return yield* runOnce(name, work);
}
