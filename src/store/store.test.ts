import type * as appModule from '@/core/app';
import { logoutUser } from '@/features/login/actions';
import { insertMission } from '@/features/missions/actions/copies';
import { changeStatusFilter } from '@/features/missions/actions/list';
import { MissionMessageType } from '@/features/missions/types';
import type * as browserModule from '@/platform/browserDatabase';
import { keyValue } from '@/platform/keyValue';
import type * as filesModule from '@/platform/stateFiles';
import { buildMessage, buildMission, buildMissionResult, DEVICE_ID } from '@/testing/builders';
import { pass } from '@/testing/pass';
import type { StoredState } from './migrations';
import type * as storeModule from './store';

// If this global is missing, Expo defines one that throws when read, and reads it when loaded again.
Object.assign(globalThis, { __fbBatchedBridgeConfig: {} });

type Files = typeof filesModule.stateFiles;

const loadFiles = (): Files => {
  jest.resetModules();
  return (require('@/platform/stateFiles') as typeof filesModule).stateFiles;
};

/** Writes the state files that an earlier run of the app has left. */
const leave = async (states: { [key: string]: StoredState }) => {
  const files = loadFiles();
  for (const [key, stored] of Object.entries(states)) await files.write(key, JSON.stringify(stored));
};

/** Starts the app again on the same phone: nothing is left in memory. */
const begin = (prepare: (files: Files) => void = () => {}) => {
  const files = loadFiles();
  prepare(files);
  const { store, persistor }: typeof storeModule = require('./store');
  const { app }: typeof appModule = require('@/core/app');
  return { files, app, store, persistor };
};

const start = async () => {
  const phone = begin();
  await phone.app.flush();
  return { ...phone, state: phone.store.getState() };
};

const textsOnDevice = async () => {
  const table = (require('@/platform/browserDatabase') as typeof browserModule).browserTable<string>('state');
  return Promise.all((await table.keys()).map(table.get));
};

const user = { id: 7, firstName: 'Ada', lastName: 'Okafor', email: 'ada@example.com', phoneNumber: null };

beforeEach(() => {
  Object.assign(globalThis, { indexedDB: new IDBFactory() });
  localStorage.clear();
});
afterEach(() => {
  jest.useRealTimers();
});

test('the state survives a restart, but for marks of running work and fields that are not stored', async () => {
  const running = buildMissionResult({
    dirty: true,
    syncing: true,
    syncStatus: 'syncing',
    discussions: [buildMessage({ status: MissionMessageType.UPLOADING })],
  });
  await leave({ MissionResultsReducer: { state: { isCurrentMissionNotInList: true, missionResults: [running] } } });
  const { app, store } = await start();
  store.dispatch(changeStatusFilter('DRAFT'));
  store.dispatch(insertMission(buildMission({ id: 2 }), DEVICE_ID));
  await app.flush();

  const { state } = await start();
  expect(state.MissionListReducer.statusFilter).toBe('DRAFT');
  expect(state.MissionResultsReducer.isCurrentMissionNotInList).toBe(false);
  expect(state.MissionResultsReducer.missionResults).toMatchObject([
    { id: 1, dirty: true, syncing: false, syncStatus: 'idle', discussions: [{ status: 'requires_uploading' }] },
    { id: 2 },
  ]);
});

test('only changes are written, several of them together, and at once when the app goes to the background', async () => {
  jest.useFakeTimers();
  await start();
  let write = jest.fn();
  const { app, store } = begin((files) => {
    write = jest.spyOn(files, 'write') as typeof write;
  });
  await app.flush();
  expect(write).not.toHaveBeenCalled();

  for (const status of ['DRAFT', 'NON_DRAFT', 'DRAFT'] as const) store.dispatch(changeStatusFilter(status));
  await jest.advanceTimersByTimeAsync(1000);
  expect(write.mock.calls.map(([key]) => key)).toEqual(['root']);

  store.dispatch(changeStatusFilter('NON_DRAFT'));
  window.device.appState.set('background');
  await jest.advanceTimersByTimeAsync(0);
  expect(write).toHaveBeenCalledTimes(2);
});

test('a write that failed is tried again, without another action', async () => {
  jest.useFakeTimers();
  const { app, store, files } = await start();
  const full = new Error('the disk is full');
  jest.spyOn(files, 'write').mockRejectedValueOnce(full).mockRejectedValueOnce(full).mockRejectedValueOnce(full);
  store.dispatch(changeStatusFilter('DRAFT'));
  await expect(app.flush()).rejects.toThrow(full);
  await pass(11);
  expect((await start()).state.MissionListReducer.statusFilter).toBe('DRAFT');
});

test.each([
  ['is cut off', '{"state":{"MissionListRed'],
  ['has the wrong shape', '{"version":4,"state":{"AttachmentReducer":{"attachmentList":[null]}}}'],
])('a file that %s is reported and set aside, and the app goes on', async (_, damaged) => {
  await loadFiles().write('root', damaged);
  let report = jest.fn();
  const { app, store } = begin(() => {
    report = jest.spyOn(require('@/platform/crashReporter').crashReporter, 'captureException') as typeof report;
  });
  await app.flush();
  expect(report).toHaveBeenCalledTimes(1);
  for (const status of ['DRAFT', 'NON_DRAFT', 'DRAFT'] as const) {
    store.dispatch(changeStatusFilter(status));
    await app.flush();
  }
  expect(await textsOnDevice()).toContain(damaged);
  expect((await start()).state.MissionListReducer.statusFilter).toBe('DRAFT');
});

describe('a file that takes longer than the app waits', () => {
  const startSlowly = async () => {
    await leave({
      AuthReducer: { version: 0, state: { user } },
      MissionResultsReducer: { state: { missionResults: [buildMissionResult({ dirty: true })] } },
    });
    jest.useFakeTimers();
    let goOn = () => {};
    const released = new Promise<void>((resolve) => {
      goOn = resolve;
    });
    const phone = begin((files) => {
      const { read } = files;
      jest.spyOn(files, 'read').mockImplementation(async (key, parse) => {
        if (key === 'MissionResultsReducer') await released;
        return read(key, parse);
      });
    });
    await jest.advanceTimersByTimeAsync(29000);
    expect(phone.persistor.isLoaded()).toBe(false);
    await jest.advanceTimersByTimeAsync(1000);
    expect(phone.persistor.isLoaded()).toBe(true);
    phone.store.dispatch(insertMission(buildMission({ id: 2 }), DEVICE_ID));
    await expect(phone.app.flush()).rejects.toThrow('has not been read');
    return { ...phone, goOn };
  };

  test('is not written before it has been read', async () => {
    const { goOn, app, store } = await startSlowly();
    goOn();
    await jest.advanceTimersByTimeAsync(1000);
    await app.flush();
    const stored = [{ id: 1, dirty: true }];
    expect(store.getState().MissionResultsReducer.missionResults).toMatchObject(stored);
    expect((await start()).state.MissionResultsReducer.missionResults).toMatchObject(stored);
  });

  test('is set aside when somebody else has signed in meanwhile', async () => {
    const { goOn, app, store } = await startSlowly();
    store.dispatch({ type: 'stored_state_loaded', payload: { AuthReducer: { user: { ...user, id: 8 } } } });
    goOn();
    await jest.advanceTimersByTimeAsync(1000);
    await app.flush();
    expect(store.getState().MissionResultsReducer.missionResults).toMatchObject([{ id: 2 }]);
    expect(await textsOnDevice()).toContainEqual(expect.stringContaining('"id":1,"status"'));
  });
});

test('a file that a locked device does not hand out is read again', async () => {
  await leave({ root: { version: 4, state: { MissionListReducer: { statusFilter: 'DRAFT' } } } });
  jest.useFakeTimers();
  const { app, store } = begin((files) => {
    jest.spyOn(files, 'read').mockRejectedValueOnce(new Error('locked'));
  });
  await jest.advanceTimersByTimeAsync(2000);
  await app.flush();
  expect(store.getState().MissionListReducer.statusFilter).toBe('DRAFT');
});

test('a phone that starts the app before it has been unlocked opens it with its state', async () => {
  await leave({ AuthReducer: { version: 0, state: { user } } });
  jest.useFakeTimers();
  let isLocked = true;
  const { store, persistor } = begin((files) => {
    const { read } = files;
    jest
      .spyOn(files, 'read')
      .mockImplementation((key, parse) => (isLocked ? Promise.reject(new Error('locked')) : read(key, parse)));
    window.device.appState.set('background');
  });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(persistor.isLoaded()).toBe(false);
  isLocked = false;
  window.device.appState.set('active');
  await jest.advanceTimersByTimeAsync(2000);
  expect([persistor.isLoaded(), store.getState().AuthReducer.user]).toEqual([true, user]);
});

const root = (statusFilter: string, lastModified: unknown) => ({
  MissionListReducer: { statusFilter },
  FlightLoggingReducer: { flightLogList: [{ lastModified }] },
});
const notamAccess = { available: true, integration: 'x', credentialsConfigured: true };
const noNotamAccess = { available: false, integration: null, credentialsConfigured: false };
const unmarked = expect.not.objectContaining({ dirty: expect.anything() });
const inJurisdictions = (...activeJurisdictions: object[]) => ({ ...user, activeJurisdictions });

test.each<[string, { [key: string]: StoredState }, object]>([
  ['a root record without a version', { root: { state: root('ALL', '17') } }, root('NON_DRAFT', 17)],
  ['a filter for drafts', { root: { state: root('DRAFT', 17) } }, root('DRAFT', 17)],
  ['a root record of version 2', { root: { version: 2, state: root('ALL', '17') } }, root('ALL', 17)],
  ['a root record of version 4', { root: { version: 4, state: root('ALL', '17') } }, root('ALL', '17')],
  [
    'a user from before NOTAMs',
    { AuthReducer: { state: { user: inJurisdictions({ id: 1 }, { id: 2, notamAccess }) } } },
    { AuthReducer: { user: inJurisdictions({ id: 1, notamAccess: noNotamAccess }, { id: 2, notamAccess }) } },
  ],
  [
    'an open plan whose edits were not noted',
    { PlanMissionReducer: { state: { missionPlanningDetails: [], newMissionDetails: { name: 'Dam' } } } },
    {
      PlanMissionReducer: {
        newMissionDetails: { name: 'Dam' },
        isTimeZoneGiven: true,
        editedFields: ['name', 'location'],
      },
    },
  ],
  [
    'edits of drafts that were only marked as a whole',
    {
      PlanMissionReducer: { version: 0, state: { missionPlanningDetails: [], newMissionDetails: { dirty: true } } },
      MissionResultsReducer: {
        state: {
          missionResults: [
            { id: 1, draftDetails: { name: 'Dam', dirty: true }, draftLocation: { dirty: true } },
            { id: 2, draftDetails: { dirty: true }, offlineCandidateDetails: { dirty: false }, editedFields: [] },
            {
              id: 3,
              draftDetails: { name: 'Dam', dirty: false },
              cutOffDraft: { draftDetails: { name: 'Weir', dirty: true } },
            },
            { id: 4, draftDetails: { name: 'Dam', dirty: false }, draftLocation: { dirty: true } },
          ],
        },
      },
    },
    {
      PlanMissionReducer: { newMissionDetails: unmarked },
      MissionResultsReducer: {
        missionResults: [
          { id: 1, draftDetails: { name: 'Dam' }, editedFields: ['name', 'location'] },
          { id: 2, draftDetails: unmarked, offlineCandidateDetails: unmarked, editedFields: [] },
          { id: 3, draftDetails: { name: 'Dam' }, cutOffDraft: { editedFields: ['name'] } },
          { id: 4, draftDetails: { name: 'Dam' }, editedFields: ['location'] },
        ],
      },
    },
  ],
  [
    'slices that had no file of their own',
    {
      root: {
        state: {
          AuthReducer: { lastLoginUser: inJurisdictions({ id: 1 }) },
          OfflineModeReducer: { offlineMissionPlanningDetailsList: [{ id: 5, offlinePlanningReady: true }] },
        },
      },
    },
    {
      AuthReducer: { user: null, lastLoginUser: inJurisdictions({ id: 1, notamAccess: noNotamAccess }) },
      OfflineModeReducer: { offlineMissionPlanningDetailsList: [{ id: 5 }] },
    },
  ],
])('takes over %s', async (_, stored, expected) => {
  await leave(stored);
  expect((await start()).state).toMatchObject(expected);
  expect((await start()).state).toMatchObject(expected);
});

test('a slice leaves the root record only when it has a file of its own', async () => {
  const crew = { offlineMissionPlanningDetailsList: [{ id: 5 }] };
  await leave({ root: { version: 4, state: { OfflineModeReducer: crew } } });
  const { app } = begin((files) => {
    const { write } = files;
    jest
      .spyOn(files, 'write')
      .mockImplementation(async (key, text) =>
        key === 'OfflineModeReducer' ? Promise.reject(new Error('cut off')) : write(key, text),
      );
  });
  await expect(app.flush()).rejects.toThrow('cut off');
  expect((await start()).state.OfflineModeReducer).toEqual(crew);
});

test('the older store is read only once, so that a logout stays one', async () => {
  await keyValue.set('root', JSON.stringify({ version: 4, state: { MissionListReducer: { orgSelected: 5 } } }));
  const { app, store, state } = await start();
  expect(state.MissionListReducer.orgSelected).toBe(5);
  store.dispatch(logoutUser());
  await app.flush();
  expect((await start()).state.MissionListReducer.orgSelected).toBeNull();
});
