import type { CrashReporter } from './types';

/**
 * Whether reports may leave the device stands in the stored state. What is reported before that has been read, such as a
 * damaged file, waits for the answer: the first `start` sends it, a `stop` instead forgets it.
 */
export const withEarlyReports = (reporter: CrashReporter): CrashReporter => {
  let early: (() => void)[] | undefined = [];
  const endWaiting = () => {
    const waiting = early;
    early = undefined;
    return waiting;
  };
  const orLater =
    <Args extends unknown[]>(report: (...args: Args) => void) =>
    (...args: Args) => {
      if (early) early.push(() => report(...args));
      else report(...args);
    };

  return {
    start: (settings) => {
      reporter.start(settings);
      for (const report of endWaiting() ?? []) report();
    },
    stop: async () => {
      if (!endWaiting()) await reporter.stop();
    },
    setUser: reporter.setUser,
    addBreadcrumb: orLater(reporter.addBreadcrumb),
    captureException: orLater(reporter.captureException),
    captureMessage: orLater(reporter.captureMessage),
  };
};
