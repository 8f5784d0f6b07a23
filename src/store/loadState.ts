import { createAction, type Reducer, type Store, type UnknownAction } from '@reduxjs/toolkit';
import { mapValues, xor } from 'es-toolkit';
import { logException } from '@/core/logging';
import type { AuthState } from '@/features/login/types';
import { withFields } from '@/features/missions/reducer/slice';
import { findMovedMissions } from '@/features/missions/rules/merge/interruptedMoves';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { deleteDraftByUnsavedMissionId } from '@/features/planMission/actions/saving';
import { untilActive } from '@/platform/appState/untilActive';
import { keepStoredFile, readStoredFile, type StoredFile } from './files/storedFile';
import type { StoredState } from './migrations';
import {
  getAuthState,
  getMissionListState,
  getMissionResultsState,
  getNativeCapabilitiesState,
  type RootState,
} from './rootState';
import { fieldsOf, refresh, rootKey, type Slices, type StoredKey, sliceKeys, slicesOf } from './storedKeys';

/**
 * Milliseconds after which the app opens even if some files are not loaded. They count from its first moment in the
 * foreground: in the background nobody waits, and a phone that is still locked hands out no files.
 */
const LOAD_LIMIT = 30000;

/** The files that have been read so far, by key. */
export type Files = Map<StoredKey, StoredFile>;

const storedStateLoaded = createAction<Slices>('stored_state_loaded');

/** The stored fields replace those that a slice holds; fields that were not stored stay. */
export const withStoredState =
  (reducer: Reducer<RootState>): Reducer<RootState> =>
  (state, action) => {
    if (!state || !storedStateLoaded.match(action)) return reducer(state, action);
    const held: Slices = state;
    const loaded = Object.entries(action.payload).map(([slice, fields]) => [
      slice,
      withFields(held[slice] ?? {}, fields),
    ]);
    return { ...state, ...Object.fromEntries(loaded) };
  };

/** Reads the file of a key, or its older place. `migrated` is the state after all migrations. */
const read = async (key: StoredKey, rootRecord: Promise<StoredState | null>) => {
  const file = await readStoredFile(key);
  return { file, migrated: await key.migrate(file.stored, rootRecord) };
};

/** Repeats moves to new ids and the last deletion, in case the app has ended before all files had them. */
const finishMoves = (store: Store<RootState, UnknownAction>) => {
  const state = store.getState();
  const deviceId = getNativeCapabilitiesState(state).deviceInfo.uniqueId ?? '';
  try {
    const { missionResults, lastDeletedId } = getMissionResultsState(state);
    const moved = findMovedMissions(missionResults, getMissionListState(state).missionList);
    for (const [unsavedId, mission] of moved)
      store.dispatch(updatePostedOfflineMissionCandidate(unsavedId, mission, deviceId));
    if (lastDeletedId && !missionResults.some(({ id }) => id === lastDeletedId))
      store.dispatch(deleteDraftByUnsavedMissionId(lastDeletedId));
  } catch (failure) {
    logException(failure, 'finishMoves');
  }
};

/**
 * Loads all state files into the store. Resolves when everything has been loaded or the limit has passed. Files that
 * come later are still loaded.
 */
export const loadState = async (store: Store<RootState, UnknownAction>, files: Files): Promise<void> => {
  const migratedOf = async (reading?: ReturnType<typeof read>) => (await reading?.catch(() => {}))?.migrated ?? null;
  const root = read(rootKey, Promise.resolve(null));
  const rootRecord = migratedOf(root);
  const reads = new Map(sliceKeys.map((key) => [key.name, read(key, rootRecord)]));
  let isLate = false;

  const belongsToAnother = async () => {
    const owner = (await migratedOf(reads.get('AuthReducer')))?.state.user as AuthState['user'] | undefined;
    const { user } = getAuthState(store.getState());
    return user !== null && user.id !== owner?.id;
  };

  const take = async (key: StoredKey) => {
    const { file, migrated } = await (reads.get(key.name) ?? root);
    // The app has opened without this file, and another user may have signed in since.
    if (migrated && isLate && (await belongsToAnother())) {
      files.set(key, keepStoredFile(key));
      return;
    }
    if (migrated) {
      const held: Slices = store.getState();
      const slices = slicesOf(key, key.select(migrated.state));
      store.dispatch(
        storedStateLoaded(mapValues(slices, (fields, name) => refresh(`${name}`, fields, held[name] ?? {}))),
      );
    }
    const fields = fieldsOf(key, store.getState());
    const isSound = migrated === file.stored && !file.isDamaged;
    const isUpToDate = isSound && migrated && xor(Object.keys(fields), Object.keys(migrated.state)).length === 0;
    files.set(key, {
      written: isUpToDate ? fields : undefined,
      base: isSound ? file.base : undefined,
      isMoved: migrated?.isMoved,
      ...(file.isDamaged && !file.stored && keepStoredFile(key)),
    });
  };

  const load = async (key: StoredKey) => {
    try {
      await take(key);
    } catch (failure) {
      logException(failure, `migrateState:${key.name}`);
      files.set(key, keepStoredFile(key));
    }
    if (isLate) finishMoves(store);
  };

  await new Promise<void>((resolve) => {
    let limit: ReturnType<typeof setTimeout> | undefined;
    untilActive().then(() => {
      limit = setTimeout(resolve, LOAD_LIMIT);
    });
    Promise.all([rootKey, ...sliceKeys].map(load)).then(() => {
      clearTimeout(limit);
      resolve();
    });
  });
  isLate = true;
  finishMoves(store);
};
