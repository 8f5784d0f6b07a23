import { combineReducers, configureStore, Tuple, type UnknownAction } from '@reduxjs/toolkit';
import { clearAuth, loginUserSuccess, logoutUser, updateLastLoginUser, userChanged } from '@/features/login/actions';
import { missionListFetched, updateMissions, updateSingleMission } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { updateOrgBatterySets } from '@/features/organisations/actions';
import { alerts } from '@/platform/alerts';
import { stateFiles } from '@/platform/stateFiles';
import { createStateFiles } from '@/platform/stateFiles/versions';
import { buildMission, buildMissionResult, buildMissions, DEVICE_ID, minute } from '@/testing/builders';
import { signedIn } from '@/testing/startApp';
import { createFolder } from '@/testing/stateFolder';
import { fileLimits } from './files/storedFile';
import { withStoredState } from './loadState';
import { persistStore } from './persistence';
import { reducers } from './reducers';
import type { RootState } from './rootState';

type Texts = Map<string, string>;

const LIMITS = { ...fileLimits };
const RESULTS = 'MissionResultsReducer';

/** Starts the app with these files. */
const start = async (texts: Texts = new Map()) => {
  jest.clearAllTimers();
  const { folder } = createFolder(texts);
  /** The files after each step that changes them, as an app that ends at that moment leaves them. */
  let moments: Texts[] = [];
  let written = 0;
  const note = () => void moments.push(new Map(texts));
  Object.assign(
    stateFiles,
    createStateFiles({
      ...folder,
      write: (name, text) => {
        written += text.length;
        return folder.write(name, text).then(note);
      },
      rename: (from, to) => folder.rename(from, to).then(note),
      remove: (name) => folder.remove(name).then(note),
    }),
  );
  const store = configureStore({ reducer: withStoredState(combineReducers(reducers)), middleware: () => new Tuple() });
  const { flush } = persistStore(store);
  await flush();
  const work = async (...actions: UnknownAction[]) => {
    moments = [];
    written = 0;
    for (const action of actions) store.dispatch(action);
    await flush();
    return { moments, written };
  };
  return { texts, work, state: store.getState };
};

const holding = (slices: object) => ({ type: 'stored_state_loaded', payload: slices });
const listing = (count: number, name: string) =>
  updateMissions(
    buildMissions(count).map((mission) => ({
      ...mission,
      name,
      sorties: mission.sorties.map((sortie) => ({ ...sortie, notes: name })),
    })),
    DEVICE_ID,
  );
const dirtyIds = (state: RootState) => state[RESULTS].missionResults.filter(({ dirty }) => dirty).map(({ id }) => id);
const namesWith = (texts: Texts, word: string) =>
  [...texts].filter(([, text]) => text.includes(word)).map(([name]) => name);
const newestOf = (texts: Texts, key: string) =>
  [...texts.keys()]
    .filter((name) => name.startsWith(`${key}.`))
    .sort()
    .at(-1) as string;
const damage = (texts: Texts, name: string) => {
  const cut = `${texts.get(name)?.slice(0, 100)} cut`;
  texts.set(name, cut);
  return cut;
};

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(fileLimits, { whole: 1000, changes: 300 });
});
afterEach(() => {
  jest.useRealTimers();
});

test('with 1,000 missions, little more is written than what has changed, even after a restart', async () => {
  Object.assign(fileLimits, LIMITS);
  const refresh = (at: number) => [
    listing(1000, 'Survey'),
    missionListFetched(minute(at)),
    ...Array.from({ length: 13 }, (_, id) => updateOrgBatterySets(id, Array(500).fill({ name: 'x'.repeat(100) }))),
  ];
  const first = await start();
  await first.work(...refresh(0));
  await first.work(...refresh(0)); // the first merge completes the working copies
  for (const restart of [async () => first, () => start(first.texts)]) {
    const { work, state } = await restart();
    for (let i = 0; i < 20; i++) {
      const { written } = await work(updateMissionDirty(500 + dirtyIds(state()).length, true));
      expect(written).toBeGreaterThan(0);
      expect(written).toBeLessThan(5000);
    }
    let written = 0;
    for (const action of refresh(1)) {
      jest.setSystemTime(Date.now() + 1000);
      written += (await work(action)).written;
    }
    expect(written).toBeLessThan(20_000);
  }
});

test('an app that ends between any two writes has the state before or after them, and goes on from there', async () => {
  const { work, state, texts } = await start();
  await work(listing(12, 'Survey'));
  const steps = [
    ...[1, 2, 3, 4, 5, 6, 7, 8].map((id) => updateMissionDirty(id, true)), // the changes outgrow their limit
    holding({ [RESULTS]: { missionResults: [buildMissionResult({ id: 3, dirty: true })] } }), // the file becomes small
    listing(12, 'Survey'),
    updateMissionDirty(4, true),
    // the changes that still lie beside the new large file do not fit it
    holding({ [RESULTS]: { missionResults: [21, 22, 23, 24, 25, 26].map((id) => buildMissionResult({ id })) } }),
  ];
  const ends: { files: Texts; allowed: unknown[] }[] = [];
  for (const step of steps) {
    const before = dirtyIds(state());
    const { moments } = await work(step);
    ends.push(...moments.map((files) => ({ files, allowed: [before, dirtyIds(state())] })));
    ends.push({ files: new Map(texts), allowed: [dirtyIds(state())] });
  }

  for (const { files, allowed } of ends) {
    const next = await start(files);
    expect(allowed).toContainEqual(dirtyIds(next.state()));
    await next.work(listing(12, 'Survey'), updateMissionDirty(12, true));
    expect(dirtyIds((await start(files)).state())).toEqual(dirtyIds(next.state()));
  }
});

test('a crew whose work cannot be saved is told once in the app, and again only after it could be saved', async () => {
  const show = jest.spyOn(alerts, 'show').mockResolvedValue(null);
  const { work } = await start();
  const { write } = stateFiles;
  const fill = () => {
    stateFiles.write = () => Promise.reject(new Error('The disk is full'));
    return expect(work(listing(12, `Survey ${show.mock.calls.length}`))).rejects.toThrow('full');
  };

  window.device.appState.set('background');
  await fill();
  await jest.advanceTimersByTimeAsync(20_000);
  expect(show).not.toHaveBeenCalled();
  window.device.appState.set('active');
  await jest.advanceTimersByTimeAsync(20_000);
  expect(show).toHaveBeenCalledTimes(1);

  stateFiles.write = write;
  await jest.advanceTimersByTimeAsync(5000);
  await fill();
  await jest.advanceTimersByTimeAsync(20_000);
  expect(show).toHaveBeenCalledTimes(2);
});

describe('damage', () => {
  const fly = async () => {
    const phone = await start();
    await phone.work(listing(12, 'Survey'));
    await phone.work(updateMissionDirty(1, true));
    await phone.work(updateMissionDirty(2, true));
    return phone.texts;
  };

  test('to a large file loses nothing, even if it happens again', async () => {
    const texts = await fly();
    for (let i = 0; i < 3; i++) {
      const cut = damage(texts, newestOf(texts, RESULTS));
      expect(dirtyIds((await start(texts)).state())).toEqual([1, 2]);
      expect([...texts.values()]).toContain(cut);
    }
  });

  test('to a large file loses nothing if the app has ended between writing its two copies', async () => {
    const { moments } = await (await start()).work(listing(12, 'Survey'));
    const texts = moments[0] as Texts;
    await (await start(texts)).work(updateMissionDirty(1, true));
    damage(texts, newestOf(texts, RESULTS));
    expect(dirtyIds((await start(texts)).state())).toEqual([1]);
  });

  test('to the changes costs one write, as with a small file', async () => {
    const texts = await fly();
    damage(texts, newestOf(texts, `${RESULTS}-changes`));
    expect(dirtyIds((await start(texts)).state())).toEqual([1]);
  });

  test('that leaves no way to the state sets the changes aside with their file', async () => {
    const texts = await fly();
    const changes = texts.get(newestOf(texts, `${RESULTS}-changes`));
    for (const name of texts.keys()) if (name.startsWith(`${RESULTS}.`)) damage(texts, name);
    await start(texts);
    const { work } = await start(texts);
    await work(listing(12, 'Survey'));
    for (const id of [3, 4, 5]) await work(updateMissionDirty(id, true));
    expect([...texts.values()]).toContain(changes);
  });
});

describe('a person who leaves', () => {
  const ada = signedIn.AuthReducer.user;
  const ben = { ...ada, id: ada.id + 1 };
  const SECRET = 'Secret site';

  /** Ada's missions are in large files, in their changes, in older versions and in what was set aside. */
  const startAsAda = async () => {
    Object.assign(fileLimits, { changes: LIMITS.changes });
    const phone = await start(
      new Map([
        [`${RESULTS}.1.kept`, SECRET],
        ['root.1.part', SECRET],
      ]),
    );
    await phone.work(loginUserSuccess(ada), updateLastLoginUser(ada), listing(12, SECRET));
    await phone.work(listing(14, SECRET), holding({ DocumentationReducer: { documentationTitle: SECRET } }));
    await phone.work(holding({ DocumentationReducer: { documentationTitle: '' } }));
    expect(namesWith(phone.texts, SECRET).length).toBeGreaterThan(6);
    return phone;
  };

  test.each([
    ['by a logout', [logoutUser(), clearAuth()]],
    ['for another', [loginUserSuccess(ben), userChanged(), updateLastLoginUser(ben)]],
  ])('%s leaves nothing, or is still signed in after an end on the way', async (_, actions) => {
    const { work, texts } = await startAsAda();
    const { moments } = await work(...actions);
    expect(namesWith(texts, SECRET)).toEqual([]);

    for (const files of moments) {
      const next = await start(files);
      if (next.state().AuthReducer.user?.id === ada.id) await next.work(...actions);
      expect(namesWith(files, SECRET)).toEqual([]);
    }
  });

  test('takes nothing of the next one along', async () => {
    const { work, texts } = await startAsAda();
    await work(loginUserSuccess(ben), userChanged(), updateLastLoginUser(ben), listing(12, 'Survey'));
    await work(updateMissionDirty(1, true));
    damage(texts, newestOf(texts, RESULTS));
    expect(dirtyIds((await start(texts)).state())).toEqual([1]);
  });

  test('is not one who signs in again', async () => {
    const { work, texts } = await startAsAda();
    await work(loginUserSuccess({ ...ada }), updateLastLoginUser({ ...ada }));
    await start(texts);
    expect(texts.has(`${RESULTS}.1.kept`)).toBe(true);
  });
});

describe('a mission that gets its id', () => {
  const posted = buildMission({ id: 77 });
  const move = [updatePostedOfflineMissionCandidate('u', posted, DEVICE_ID), updateSingleMission(posted)];
  const startWithPlan = async () => {
    const phone = await start();
    await phone.work(
      holding({
        [RESULTS]: { missionResults: [buildMissionResult({ id: 'u', unsavedMissionId: 'u', dirty: true })] },
        MissionListReducer: { missionList: [buildMission({ id: 'u', unsavedMissionId: 'u' })] },
        MissionSelectionReducer: { currentMissionId: 'u' },
        OfflineModeReducer: {
          offlineMissionPlanningDetailsList: [
            { organisationId: posted.organisationId, offlineMissionCandidates: [{ missionId: 'u' }] },
          ],
        },
      }),
    );
    return phone;
  };
  const idsOf = (state: RootState) => [
    ...dirtyIds(state),
    ...state.MissionListReducer.missionList.map(({ id }) => id),
    state.MissionSelectionReducer.currentMissionId,
    state.OfflineModeReducer.offlineMissionPlanningDetailsList[0]?.offlineMissionCandidates[0]?.missionId,
  ];

  test('has it everywhere, whenever the app ends after the first file', async () => {
    const { moments } = await (await startWithPlan()).work(...move);
    expect(moments.length).toBeGreaterThan(3);
    for (const files of moments) expect(idsOf((await start(files)).state())).toEqual([77, 77, 77, 77]);
  });

  test('has it nowhere as long as the working copies cannot be written', async () => {
    const { work, texts } = await startWithPlan();
    const { write } = stateFiles;
    stateFiles.write = (key, text) => (key.startsWith(RESULTS) ? Promise.reject(new Error('full')) : write(key, text));
    await expect(work(...move)).rejects.toThrow('full');
    expect(idsOf((await start(texts)).state())).toEqual(['u', 'u', 'u', 'u']);
  });

  test('is not changed by later starts', async () => {
    const { work, texts, state } = await startWithPlan();
    await work(...move);
    const { MissionResultsReducer, MissionListReducer, OfflineModeReducer } = JSON.parse(JSON.stringify(state()));
    const before = new Map(texts);
    expect((await start(texts)).state()).toMatchObject({
      MissionResultsReducer,
      MissionListReducer,
      OfflineModeReducer,
    });
    expect(texts).toEqual(before);
  });
});
