import { createAction, type Reducer, type Store, type UnknownAction } from '@reduxjs/toolkit';
import { delay, xor } from 'es-toolkit';
import { logException } from '@/core/logging';
import type { AuthState } from '@/features/login/types';
import { withFields } from '@/features/missions/reducer/slice';
import { stateFiles } from '@/platform/stateFiles';
import { type Changes, changesFileOf, withChanges } from './changes';
import { type Fields, parseStoredState, type StoredState } from './migrations';
import { getAuthState, type RootState } from './rootState';
import { fieldsOf, rootKey, type Slices, type StoredKey, sliceKeys, slicesOf } from './storedKeys';

/** The app opens without what has not been loaded by then. */
const LOAD_LIMIT = 30000;
const READ_AGAIN_AFTER = 1000;

/** By key, once its file has been read; `written` is absent where the file must be written anew. */
export type Files = Map<StoredKey, { written?: Fields; isMoved?: boolean; base?: StoredState }>;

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

/**
 * A file that the device does not hand out, as while it is locked, is asked for again. A damaged one counts as none; the
 * next write sets it aside.
 */
const readFile = async (name: string): Promise<StoredState | null> => {
  for (let isReported = false; ; isReported = true) {
    try {
      return await stateFiles.read(name, parseStoredState);
    } catch (failure) {
      if (!isReported) logException(failure, `loadState:${name}`);
      if (failure instanceof SyntaxError) return null;
      await delay(READ_AGAIN_AFTER);
    }
  }
};

/** `stored` is what has become of the file, or of an older place where there is none. */
type Read = { file: StoredState | null; stored: StoredState | null; base?: StoredState };

const read = async (key: StoredKey, rootRecord: Promise<StoredState | null>): Promise<Read> => {
  const [whole, later] = await Promise.all([readFile(key.name), readFile(changesFileOf(key.name))]);
  const base = whole?.stamp ? whole : undefined;
  const changes = base && later?.stamp === base.stamp && (later?.state.changes as Changes);
  const file = base && changes ? { ...base, state: withChanges(base.state, changes) as Fields } : whole;
  try {
    return { file, base, stored: await key.migrate(file, rootRecord) };
  } catch (failure) {
    logException(failure, `migrateState:${key.name}`);
    stateFiles.keep(key.name);
    return { file, stored: null };
  }
};

/** Resolves when everything has been loaded or the limit has passed; what comes later is still taken. */
export const loadState = async (store: Store<RootState, UnknownAction>, files: Files): Promise<void> => {
  const root = read(rootKey, Promise.resolve(null));
  const rootRecord = root.then(({ stored }) => stored);
  const reads = new Map(sliceKeys.map((key) => [key.name, read(key, rootRecord)]));
  let isLate = false;

  const belongsToAnother = async () => {
    const owner = (await reads.get('AuthReducer'))?.stored?.state.user as AuthState['user'] | undefined;
    const { user } = getAuthState(store.getState());
    return user !== null && user.id !== owner?.id;
  };

  const load = async (key: StoredKey) => {
    const { file, stored, base } = await (reads.get(key.name) ?? root);
    // The app has been opened without it, and someone else may have signed in.
    if (stored && isLate && (await belongsToAnother())) {
      stateFiles.keep(key.name);
      files.set(key, {});
      return;
    }
    if (stored) {
      const fields = key.select(stored.state);
      store.dispatch(storedStateLoaded(slicesOf(key, key.refresh?.(fields) ?? fields)));
    }
    const fields = fieldsOf(key, store.getState());
    const isUpToDate = file && stored === file && xor(Object.keys(fields), Object.keys(file.state)).length === 0;
    files.set(key, {
      written: isUpToDate ? fields : undefined,
      isMoved: stored?.isMoved,
      base: stored === file ? base : undefined,
    });
  };

  await new Promise<void>((resolve) => {
    const limit = setTimeout(resolve, LOAD_LIMIT);
    Promise.all([rootKey, ...sliceKeys].map(load)).then(() => {
      clearTimeout(limit);
      resolve();
    });
  });
  isLate = true;
};
