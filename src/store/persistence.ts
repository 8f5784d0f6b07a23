import type { Store, UnknownAction } from '@reduxjs/toolkit';
import { logException } from '@/core/logging';
import type { AuthState } from '@/features/login/types';
import { alerts } from '@/platform/alerts';
import { appState } from '@/platform/appState';
import { createQueue } from '@/platform/createQueue';
import { type StoredFile, writeStoredFile } from './files/storedFile';
import { type Files, loadState } from './loadState';
import { getAuthState, type RootState } from './rootState';
import { fieldsOf, rootKey, type StoredKey, sliceKeys } from './storedKeys';

/** Milliseconds. All changes within this time are written together. */
const WRITE_DELAY = 200;
const WRITE_AGAIN_AFTER = 5000;

const keyOf = (slice: keyof RootState) => sliceKeys.find(({ name }) => name === slice) as StoredKey;
const resultsKey = keyOf('MissionResultsReducer');
const authKey = keyOf('AuthReducer');

/** Writes all state files. Their order matters, because the app may end between any two of them. */
const writeAll = async (files: Files, state: RootState) => {
  // A file that is read only while this runs holds more than `state`, so it must not be overwritten.
  const read = new Map(files);
  const write = async (key: StoredKey) => {
    const file = read.get(key);
    if (!file) throw new Error(`The stored state "${key.name}" has not been read yet.`);
    await writeStoredFile(key, file, fieldsOf(key, state));
  };
  const failures: unknown[] = [];
  const tryToWrite = (key: StoredKey) => write(key).catch((failure) => failures.push(failure));

  // The working copies come first: only from them can a start finish the move to a mission's new id.
  await (read.has(resultsKey) ? write : tryToWrite)(resultsKey);
  // If the user has left, the sign-in is written last, after all their other data has been removed.
  const isLeaving = read.get(authKey)?.isLeft;
  await Promise.all(sliceKeys.filter((key) => key !== resultsKey && !(isLeaving && key === authKey)).map(tryToWrite));
  // An old root record may hold the only copy of a slice that now has a file of its own. So it is replaced only after
  // that file has been written.
  const root = read.get(rootKey);
  if (failures.length === 0 || root?.written || root?.isLeft) await tryToWrite(rootKey);
  if (isLeaving && [...read].every(([key, file]) => key === authKey || !file.isLeft)) await tryToWrite(authKey);
  if (failures.length > 0) throw failures[0];
};

/** Whether the user has logged out, or another one has signed in. */
const hasPersonLeft = (before: AuthState, now: AuthState) =>
  (['user', 'lastLoginUser'] as const).some((who) => before[who] && before[who].id !== now[who]?.id);

/**
 * Loads the stored state into the store, and from then on writes each change to the files. A file is written only
 * after it has been read, however long that takes.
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
  /**
   * The files of a user who has left. Files that had not been read by then are left out, because the user was not
   * warned of the unsent work in them.
   */
  const left: StoredFile[] = [];
  let isFailing = false;
  let isUserTold = false;

  /** Writes the present state. Resolves when it is in the files. */
  const flush = async () => {
    await opened;
    await oneByOne(async () => {
      isPlanned = false;
      clearTimeout(retry);
      for (const file of left.splice(0)) file.isLeft = true;
      try {
        await writeAll(files, store.getState());
        isFailing = false;
        isUserTold = false;
      } catch (failure) {
        retry = setTimeout(save, WRITE_AGAIN_AFTER);
        throw failure;
      }
    });
  };

  const save = async () => {
    try {
      await flush();
    } catch (failure) {
      if (!isFailing) logException(failure, 'saveState');
      isFailing = true;
      // An alert from the background would appear when the app is opened again, when saving may have worked since.
      if (isUserTold || appState.current() !== 'active') return;
      isUserTold = true;
      alerts.show(
        'Unable to Save Your Work',
        'Keep the app open, or your latest work may be lost. Check the free storage of this device. The app saves by itself as soon as there is room.',
      );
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

  /** For `useSyncExternalStore`: the app is drawn as soon as its state is loaded. */
  const persistor = {
    isLoaded: () => isOpen,
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
  /** For the watchers. It resolves before the app is drawn, so that they do not miss the app's first actions. */
  const whenLoaded = () => loaded;
  return { persistor, flush, whenLoaded };
};
