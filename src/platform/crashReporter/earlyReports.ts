import type { CrashReporter } from './types';

/**
 * Holds reports back until the stored state has been read, which says whether they may leave the device. An early
 * report, such as that of a damaged state file, is sent by the first `start`, or dropped if `stop` comes first.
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
