export const SYNC_TAG = '[AW-SYNC]';

const counters = { inFlight: 0, started: 0, settled: 0, aborted: 0 };
const trail: string[] = [];
let isInstalled = false;

/** Returns a function that tells the milliseconds since this call. */
export const startSyncTimer = () => {
  const began = Date.now();
  return () => Date.now() - began;
};

export const noteRequestStarted = (_label: string, _detail?: unknown) => {
  counters.inFlight += 1;
  counters.started += 1;
};
export const noteRequestSettled = (_label: string, _outcome: string, _detail?: unknown) => {
  counters.inFlight = Math.max(counters.inFlight - 1, 0);
  counters.settled += 1;
};
export const noteRequestAborted = (_label: string, _detail?: unknown) => {
  counters.aborted += 1;
};

// Hooks for a build with diagnostics. In this build they do nothing.
export const logSyncEvent = (_event: string, _detail?: unknown) => {};
/** @public */
export const sampleSyncMemory = (_label: string) => {};
export const setSyncDiagnosticsEnabled = (_isOn: boolean) => {};

/** @public */
export const getSyncTrail = () => [...trail];

export const dumpSyncTrail = (reason: string) => {
  console.log(SYNC_TAG, `[TRAIL] begin reason=${reason} events=${trail.length}`);
  for (const [i, event] of trail.entries()) console.log(SYNC_TAG, `[TRAIL] ${i + 1}/${trail.length} ${event}`);
  console.log(SYNC_TAG, `[TRAIL] end reason=${reason}`);
};

type ErrorHandler = (error: unknown, isFatal?: boolean) => void;
type ErrorUtils = { getGlobalHandler?: () => ErrorHandler; setGlobalHandler?: (handler: ErrorHandler) => void };

/**
 * Writes the state of the sync to the console when the app crashes, and then calls the previous handler.
 * @public Only a build with diagnostics installs it.
 */
export const installSyncCrashReporter = () => {
  const { getGlobalHandler, setGlobalHandler } = (globalThis as { ErrorUtils?: ErrorUtils }).ErrorUtils ?? {};
  if (isInstalled || !getGlobalHandler || !setGlobalHandler) return;
  isInstalled = true;
  const previous = getGlobalHandler();
  setGlobalHandler((error, isFatal) => {
    const { name = 'unknown', message = String(error) } = (error ?? {}) as Partial<Error>;
    const requests = Object.entries(counters).map(([counter, count]) => `${counter}=${count}`);
    const facts = [`fatal=${Boolean(isFatal)}`, `name=${name}`, `message=${message}`, ...requests, 'mem=n/a'];
    console.log(SYNC_TAG, `[FATAL] ${facts.join(' ')}`);
    dumpSyncTrail('fatal');
    if (typeof previous === 'function') previous(error, isFatal);
  });
};
