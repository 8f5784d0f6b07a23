import { setImmediate as nextTurn } from 'node:timers/promises';

const STEP = 100;
/** Counted, since a busy machine fits fewer turns into the same time. */
const TURNS_PER_STEP = 40;

/**
 * Turns the fake clock on. It goes in small steps, because what the device layer reads and writes meanwhile takes turns of
 * its own.
 */
export const pass = async (seconds: number) => {
  for (let passed = 0; passed < seconds * 1000; passed += STEP) {
    await jest.advanceTimersByTimeAsync(STEP);
    for (let turn = 0; turn < TURNS_PER_STEP; turn++) await nextTurn();
  }
};
