import { setImmediate as nextTurn } from 'node:timers/promises';

const STEP = 100;

/** Waits long enough for everything that reads or writes the device's files. */
export const settle = async (turns = 60) => {
  for (let turn = 0; turn < turns; turn++) await nextTurn();
};

/**
 * Moves the fake clock forward. It does so in small steps, because reading and writing in the device layer takes turns
 * of its own in between.
 */
export const pass = async (seconds: number) => {
  for (let passed = 0; passed < seconds * 1000; passed += STEP) await jest.advanceTimersByTimeAsync(STEP);
};
