import type { Store, UnknownAction } from '@reduxjs/toolkit';
import { logException } from '@/core/logging';
import type { AuthState } from '@/features/login/types';
import { appState } from '@/platform/appState';
import { createQueue } from '@/platform/createQueue';
import { type StoredFile, writeStoredFile } from './files/storedFile';
import { type Files, loadState } from './loadState';
import { getAuthState, type RootState } from './rootState';
import { fieldsOf, rootKey, type StoredKey, sliceKeys } from './storedKeys';

/** All changes within this time make one write. */
const WRITE_DELAY = 200;
const WRITE_AGAIN_AFTER = 5000;

const keyOf = (slice: keyof RootState) => sliceKeys.find(({ name }) => name === slice) as StoredKey;
const resultsKey = keyOf('MissionResultsReducer');
const authKey = keyOf('AuthReducer');

/** The app may end between any two files, so their order matters. */
const writeAll = async (files: Files, state: RootState) => {
  // A file that is read while this runs holds more than `state` does.
  const read = new Map(files);
  const write = async (key: StoredKey) => {
    const file = read.get(key);
    if (!file) throw new Error(`The stored state "${key.name}" has not been read yet.`);
    await writeStoredFile(key, file, fieldsOf(key, state));
  };
  const failures: unknown[] = [];
  const tryToWrite = (key: StoredKey) => write(key).catch((failure) => failures.push(failure));

  // No file gets ahead of the results: from them a start can finish the move to a mission's new id, and from no other.
  await (read.has(resultsKey) ? write : tryToWrite)(resultsKey);
  // Who leaves stays signed in on the device until nothing of theirs is there.
  const isLeaving = read.get(authKey)?.isLeft;
  await Promise.all(sliceKeys.filter((key) => key !== resultsKey && !(isLeaving && key === authKey)).map(tryToWrite));
  // As it was loaded, the root record may hold the only copy of a slice that now has a file of its own.
  const root = read.get(rootKey);
  if (failures.length === 0 || root?.written || root?.isLeft) await tryToWrite(rootKey);
  if (isLeaving && [...read].every(([key, file]) => key === authKey || !file.isLeft)) await tryToWrite(authKey);
  if (failures.length > 0) throw failures[0];
};

/** By a logout, or because another person has signed in. */
const hasPersonLeft = (before: AuthState, now: AuthState) =>
  (['user', 'lastLoginUser'] as const).some((who) => before[who] && before[who].id !== now[who]?.id);

/**
 * Loads the stored state into the store and keeps the files like the store from then on. A file is written only after it
 * has been read, however long that takes.
 */
export const persistStore = (store: Store<RootState, UnknownAction>) => {
  const files: Files = new Map();
  const listeners = new Set<() => void>();
  let isOpen = false;
  const loaded = loadState(store, files);
  const opened = loaded.then(() => {
    isOpen = true;
    for (const listener of listeners) listener();
  });

  const oneByOne = createQueue();
  let isPlanned = false;
  let retry: ReturnType<typeof setTimeout> | undefined;
  /** Not those that were still unread when the person left: nobody was warned of what they hold. */
  const left: StoredFile[] = [];

  /** Resolves when the state as it is now is in the files. */
  const flush = async () => {
    await opened;
    await oneByOne(async () => {
      isPlanned = false;
      clearTimeout(retry);
      for (const file of left.splice(0)) file.isLeft = true;
      try {
        await writeAll(files, store.getState());
      } catch (failure) {
        retry = setTimeout(save, WRITE_AGAIN_AFTER);
        throw failure;
      }
    });
  };

  let isFailing = false;
  const save = async () => {
    try {
      await flush();
      isFailing = false;
    } catch (failure) {
      if (!isFailing) logException(failure, 'saveState');
      isFailing = true;
    }
  };

  let auth = getAuthState(store.getState());
  store.subscribe(() => {
    const before = auth;
    auth = getAuthState(store.getState());
    if (auth !== before && hasPersonLeft(before, auth)) left.push(...files.values());
    if (isPlanned) return;
    isPlanned = true;
    setTimeout(save, WRITE_DELAY);
  });
  appState.watch((name) => {
    if (name !== 'active') save();
  });

  /** For `useSyncExternalStore`: the app is drawn once its state is there. */
  const persistor = {
    isLoaded: () => isOpen,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
  /** For the watchers. It comes before the listeners' drawing, whose first actions they must hear. */
  const whenLoaded = () => loaded;
  return { persistor, flush, whenLoaded };
};
