import { setImmediate as nextTurn } from 'node:timers/promises';

const STEP = 100;
/** Counted, since a busy machine fits fewer turns into the same time. */
const TURNS_PER_STEP = 40;

/** Long enough for everything that waits for the device's files. */
export const settle = async (turns = 60) => {
  for (let turn = 0; turn < turns; turn++) await nextTurn();
};

/**
 * Turns the fake clock on. It goes in small steps, because what the device layer reads and writes meanwhile takes turns of
 * its own.
 */
export const pass = async (seconds: number) => {
  for (let passed = 0; passed < seconds * 1000; passed += STEP) {
    await jest.advanceTimersByTimeAsync(STEP);
    await settle(TURNS_PER_STEP);
  }
};
