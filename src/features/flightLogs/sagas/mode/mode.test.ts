import { waitFor } from '@testing-library/dom';
import { StoredAttachmentStatus } from '@/features/attachments/types';
import { logoutUser, userChanged } from '@/features/login/actions';
import { files } from '@/platform/files';
import { lostReply, noContent, refusal, silence } from '@/testing/fakeServer';
import { CHECK, type FlightLogPhone, holding, leaveLog, startFlightLogPhone, UPLOAD } from '@/testing/flightLogPhone';
import { endApp } from '@/testing/startApp';
import { startFlightLogging, stopFlightLogging, storeFlightLog, syncFlightLogs } from '../../actions';
import type { FlightLog } from '../../types';

jest.mock('@/core/config', () => ({ ...jest.requireActual('@/core/config'), isSideLoadedVersion: true }));

let phone: FlightLogPhone;

const shown = () => window.device.notifications.shown().map(({ body }) => body);
const isRunning = (is: boolean) => waitFor(() => expect(window.device.backgroundTask.isRunning()).toBe(is));
const tickUntil = (check: () => void) =>
  waitFor(
    () => {
      window.device.backgroundTask.tick();
      check();
    },
    { timeout: 10000 },
  );
const tickUntilLogs = (...logs: object[]) => tickUntil(() => expect(phone.logs()).toMatchObject(logs));
const soonAfterStart = (milliseconds = 1) => Date.parse(phone.slice().loggingTaskStartTime) + milliseconds;
const select = (orgSelected: number) =>
  phone.dispatch({ type: 'stored_state_loaded', payload: { MissionListReducer: { orgSelected } } } as never);

/** Collects a log that cannot be copied until the spy is restored. */
const findUnfinishedLog = async () => {
  const copy = jest.spyOn(files, 'copy').mockRejectedValue(new Error('No space left'));
  const path = await leaveLog('a', soonAfterStart());
  await tickUntil(() => expect(copy).toHaveBeenCalled());
  expect(phone.logs()).toMatchObject([{ description: 'Uncompleted' }]);
  return { copy, path };
};

beforeEach(async () => {
  const loggingTaskStartTime = new Date(Date.now() - 60000).toISOString();
  phone = await startFlightLogPhone({ FlightLoggingReducer: { isLoggingDevice: true, loggingTaskStartTime } });
  await isRunning(true);
});
afterEach(async () => {
  await endApp();
  jest.restoreAllMocks();
});

test('a log is sent only once, after its file has stopped changing', async () => {
  await leaveLog('before', soonAfterStart(0));
  const path = await leaveLog('a', soonAfterStart(), 'half');
  // The drone app goes on writing after each of the first two looks.
  const { listStats } = files;
  let looks = 0;
  jest.spyOn(files, 'listStats').mockImplementation(async (folder) => {
    const stats = await listStats(folder);
    if (stats.some((file) => file.path === path) && ++looks < 3)
      await leaveLog('a', soonAfterStart(1 + looks), looks === 2 ? 'whole' : 'more');
    return stats;
  });
  await tickUntilLogs({ description: 'Completed', status: 'SYNCED' });

  expect(phone.uploads().map(({ body, query }) => [body, [...query.keys()].join()])).toEqual([
    ['whole', 'fileName,collectionTime,deviceIdentifier,deviceName,organisationId'],
  ]);
  expect(shown()).toEqual(['Background flight log sync is running', 'Detected new flight log.']);
});

test('a long upload is neither interrupted nor repeated by the next run or a sync', async () => {
  let finish: (answer: unknown) => void = () => {};
  phone.server.on(UPLOAD, () => new Promise((resolve) => (finish = resolve)), 1);
  phone.server.on(CHECK, (call) => {
    phone.dispatch(syncFlightLogs()); // while the log still waits
    return holding()(call);
  });
  await leaveLog('a', soonAfterStart());
  await tickUntil(() => expect(phone.uploads()).toHaveLength(1));
  window.device.backgroundTask.tick();
  finish(noContent);

  await phone.until({ message: 'Flight logs uploaded successfully' });
  expect(phone.server.calls.map(({ name, end }) => [name, end])).toEqual([
    [CHECK, 200],
    [UPLOAD, 204],
  ]);
  expect(phone.logs()).toMatchObject([{ status: 'SYNCED' }]);
});

test('after a lost reply, the next check shows that the log has arrived', async () => {
  phone.server.on(UPLOAD, () => {
    phone.server.on(CHECK, holding('DJIFlightRecord_a.txt'));
    return lostReply;
  });
  await leaveLog('a', soonAfterStart());
  await tickUntilLogs({ status: 'SYNCED' });
  expect(phone.uploads()).toHaveLength(1);
});

test('after a restart, the mode goes on and finishes the upload that was interrupted', async () => {
  phone.server.on(UPLOAD, silence, 1);
  await leaveLog('a', soonAfterStart());
  await tickUntil(() => expect(phone.uploads()).toHaveLength(1));
  await phone.restart();
  await isRunning(true);
  await tickUntilLogs({ status: 'SYNCED' });
});

test('the mode does not run without access to the files, and goes on when the user has given it', async () => {
  const { loggingTaskStartTime } = phone.slice();
  window.device.permissions.setAllFilesAccess(false);
  await phone.restart();
  phone.dispatch(startFlightLogging());
  await files.exists('/documents/any');
  expect(window.device.backgroundTask.isRunning()).toBe(false);
  expect(phone.slice()).toMatchObject({ loggingTaskStartTime });

  window.device.appState.set('background');
  window.device.permissions.setAllFilesAccess(true);
  window.device.appState.set('active');
  await isRunning(true);
});

test('a log whose copy failed is copied later', async () => {
  (await findUnfinishedLog()).copy.mockRestore();
  await tickUntilLogs({ status: 'SYNCED' });
});

test('a log whose file disappears before it is copied is removed', async () => {
  await files.remove((await findUnfinishedLog()).path);
  await tickUntilLogs();
});

test('no log is added if the mode is stopped during a run', async () => {
  await leaveLog('a', soonAfterStart());
  const { listStats } = files;
  const listed = jest.spyOn(files, 'listStats').mockImplementation((folder) => {
    phone.dispatch(stopFlightLogging());
    return listStats(folder);
  });
  await tickUntil(() => expect(listed).toHaveBeenCalled());
  await listed.mock.results[0]?.value;
  await files.exists('/documents/any');
  expect(phone.logs()).toEqual([]);
});

test("another organisation gets only the new logs, even if the first one's check is refused", async () => {
  const { copy } = await findUnfinishedLog();
  const of = ({ body }: { body: unknown }) => (body as { organisationId: number }).organisationId;
  phone.server.on(CHECK, (call) => (of(call) === 5 ? refusal(403) : holding()(call)));
  const [found] = phone.logs() as [FlightLog];
  const ofFlight = {
    ...found,
    id: 'f',
    flightLogUnsavedId: 'f',
    entityType: 'Sortie',
    status: StoredAttachmentStatus.SYNCED,
  } as const;
  phone.dispatch(storeFlightLog({ ...ofFlight, originalPath: await leaveLog('flight', soonAfterStart()) }));
  select(6);
  copy.mockRestore();
  await leaveLog('b', soonAfterStart());
  await tickUntilLogs(
    { id: 'f' },
    { organisationId: 5, description: 'Completed', status: 'REQUIRES_UPLOADING' },
    { organisationId: 6, fileName: 'DJIFlightRecord_b.txt', status: 'SYNCED' },
  );

  phone.server.on(CHECK, holding());
  phone.dispatch(stopFlightLogging());
  await phone.until({ flightLogList: [{}, { status: 'SYNCED' }, {}] });
  expect(phone.uploads().map(({ query }) => query.get('organisationId'))).toEqual(['6', '5']);
});

test.each([stopFlightLogging(), logoutUser(), userChanged()])(
  '$type ends the task and its notification',
  async (action) => {
    await waitFor(() => expect(shown()).toHaveLength(1));
    phone.dispatch(action);
    await isRunning(false);
    expect(shown()).toEqual([]);
    expect(phone.slice().isLoggingDevice).toBe(false);
  },
);
