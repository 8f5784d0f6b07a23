const STEP = 100;

/**
 * Turns the fake clock on. It goes in small steps, because what the device layer reads and writes meanwhile takes turns of
 * its own.
 */
export const pass = async (seconds: number) => {
  for (let passed = 0; passed < seconds * 1000; passed += STEP) await jest.advanceTimersByTimeAsync(STEP);
};
