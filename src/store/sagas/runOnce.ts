import type { Task } from 'redux-saga';
import { join, type SagaGenerator, spawn } from 'typed-redux-saga';
import { sessionPart } from '@/core/session';

const getRunning = sessionPart(() => new Map<string, Task>());

/**
 * Runs work that never throws once at a time: who asks for the same `name` meanwhile waits for that run and gets its result.
 * The run goes on when the one who asked for it is cancelled.
 */
export function* runOnce<Result>(name: string, work: () => SagaGenerator<Result>) {
  const running = getRunning();
  const known = running.get(name);
  // A run that ended with nobody waiting for it is still noted.
  const task = known?.isRunning() ? known : yield* spawn(work);
  running.set(name, task);
  return (yield* join(task)) as Result;
}
