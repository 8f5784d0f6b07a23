import { webcrypto } from 'node:crypto';
// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { waitFor } from '@testing-library/dom';
import { replaceAuthTokens } from '@/core/tokens';
import { flightLoggingRoot, historicalFlightsRoot, sortieFlightLogsRoot } from '@/features/flightLogs/sagas/root';
import { getFlightLogList } from '@/features/flightLogs/selectors';
import type { PreSyncCheckFile } from '@/features/flightLogs/types';
import { backgroundTask } from '@/platform/backgroundTask';
import { files } from '@/platform/files';
import { localNotifications } from '@/platform/localNotifications';
import { noContent, type ServerCall, startFakeServer } from './fakeServer';
import { endApp, signedIn, startApp } from './startApp';

// jsdom has no `crypto.subtle`.
Object.defineProperty(crypto, 'subtle', { value: webcrypto.subtle });

export const CHECK = 'POST /mobileapi/flightLogs/preSyncCheck';
export const UPLOAD = 'POST /mobileapi/flightLogs';

export const checkedFiles = ({ body }: ServerCall) => (body as { files: PreSyncCheckFile[] }).files;
/** The answer of a server that holds the files of these names. */
export const holding =
  (...names: string[]) =>
  (call: ServerCall) =>
    checkedFiles(call).map(({ fileName }) => ({ fileName, exists: names.includes(fileName) }));

export const leaveLog = async (name: string, time: number | string, text = name, folder = 'DJI/go/FlightRecord') => {
  const path = `${files.sharedStorageFolder}/${folder}/DJIFlightRecord_${name}.txt`;
  await window.device.files.write(path, text, new Date(time).getTime());
  return path;
};

const WATCHERS = [sortieFlightLogsRoot, flightLoggingRoot, historicalFlightsRoot];

/** Starts a new Android phone with access to its files. The test file itself makes the build a side-loaded one. */
export const startFlightLogPhone = async (slices: Parameters<typeof startApp>[1] = {}) => {
  await endApp();
  await backgroundTask.stop();
  await localNotifications.cancelAll();
  await replaceAuthTokens({ accessToken: 'ada', refreshToken: 'again', idToken: 'id' });
  await Promise.all([files.sharedStorageFolder, files.documentsFolder].map(files.remove));
  window.device.sideLoaded.play();

  const server = startFakeServer({ [CHECK]: holding(), [UPLOAD]: noContent });
  let app = await startApp(WATCHERS, { ...signedIn, ...slices });
  const logs = () => app.select(getFlightLogList);
  const slice = () => app.select((state) => state.FlightLoggingReducer);
  return {
    server,
    logs,
    slice,
    dispatch: (action: { type: string }) => app.dispatch(action),
    uploads: () => server.calls.filter(({ name }) => name === UPLOAD),
    /** Waits until the slice has these fields. The message of a run disappears after three seconds. */
    until: (fields: object) => waitFor(() => expect(slice()).toMatchObject(fields)),
    restart: async () => {
      await endApp();
      await backgroundTask.stop();
      app = await startApp(WATCHERS);
      app.dispatch({ type: 'stored_state_loaded', payload: signedIn });
    },
  };
};

export type FlightLogPhone = Awaited<ReturnType<typeof startFlightLogPhone>>;
