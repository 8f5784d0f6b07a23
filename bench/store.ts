// Runs in the browser's page, on files that cost nothing to read and write.
import { combineReducers, configureStore, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { insertMission } from '@/features/missions/actions/copies';
import { changeOrganisation, updateMissions } from '@/features/missions/actions/list';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { getFilterInProgressFromCurrentOrg } from '@/features/missions/selectors/inProgress';
import { getMissionById, getMissionIdList } from '@/features/missions/selectors/list';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import { getMissionResultById, getMissionResultsStillSyncing } from '@/features/missions/selectors/results';
import { stateFiles } from '@/platform/stateFiles';
import type { StateFiles } from '@/platform/stateFiles/types';
import { withStoredState } from '@/store/loadState';
import { persistStore } from '@/store/persistence';
import { reducers } from '@/store/reducers';
import { getMissionResultsState, type RootState } from '@/store/rootState';
import { buildMissions, DEVICE_ID } from '@/testing/builders';

const texts = new Map<string, string>();

Object.assign(stateFiles, {
  read: async (key, parse) => {
    const text = texts.get(key);
    return text === undefined ? null : parse(text);
  },
  write: async (key, text) => {
    text.charCodeAt(0); // until someone reads a joined text, the engine keeps its pieces
    texts.set(key, text);
  },
} satisfies Partial<StateFiles>);

const createStore = () => {
  const store = configureStore({
    reducer: withStoredState(combineReducers(reducers)),
    middleware: () => new Tuple(createSagaMiddleware()),
  });
  return { store, ...persistStore(store) };
};

/** What a list of missions asks for after each action: for itself, and for each row on the screen. */
const selectList = (state: RootState) => {
  getFilterInProgressFromCurrentOrg(state);
  getHasPendingUploads(state);
  getMissionResultsStillSyncing(state);
  for (const id of getMissionIdList(state).slice(0, 10)) {
    getMissionById(state, id);
    getMissionResultById(state, id);
  }
};

/** A phone with so many missions, each with its working copy, and their list on the screen. */
const fill = async (count: number) => {
  texts.clear();
  const phone = createStore();
  const missions = buildMissions(count);
  phone.store.dispatch(changeOrganisation(5, null));
  phone.store.dispatch(updateMissions(missions, DEVICE_ID));
  for (const mission of missions) phone.store.dispatch(insertMission(mission, DEVICE_ID));
  await phone.flush();
  phone.store.subscribe(() => selectList(phone.store.getState()));
  return phone;
};

/** Milliseconds, the median of many runs. */
const median = async (runs: number, task: () => unknown) => {
  const times: number[] = [];
  for (let i = 0; i < runs; i++) {
    const began = performance.now();
    await task();
    times.push(performance.now() - began);
  }
  return times.sort((a, b) => a - b)[runs >> 1] as number;
};

/** Milliseconds of one action on one mission. */
export const measureAction = async (count: number) => {
  const { store } = await fill(count);
  let isDirty = false;
  const actions = 100;
  const time = await median(20, () => {
    for (let i = 0; i < actions; i++) {
      isDirty = !isDirty;
      store.dispatch(updateMissionDirty(count >> 1, isDirty));
    }
  });
  return time / actions;
};

export const measureFiles = async (count: number) => {
  const { store, flush } = await fill(count);
  const stored = [...texts.values()];
  let isDirty = false;
  const write = await median(20, () => {
    isDirty = !isDirty;
    store.dispatch(updateMissionDirty(count >> 1, isDirty));
    return flush();
  });
  return {
    megabytes: stored.reduce((sum, { length }) => sum + length, 0) / 1e6,
    write,
    writeFloor: await median(20, () => JSON.stringify(getMissionResultsState(store.getState()))),
    load: await median(20, () => createStore().flush()),
    loadFloor: await median(20, () => stored.map((text) => JSON.parse(text))),
  };
};
