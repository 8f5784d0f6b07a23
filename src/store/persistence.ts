import type { Store, UnknownAction } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import { logException } from '@/core/logging';
import { appState } from '@/platform/appState';
import { inTurn } from '@/platform/inTurn';
import { stateFiles } from '@/platform/stateFiles';
import { changesFileOf, findChanges } from './changes';
import { type Files, loadState } from './loadState';
import type { StoredState } from './migrations';
import { toText } from './recordTexts';
import type { RootState } from './rootState';
import { fieldsOf, rootKey, type StoredKey, sliceKeys } from './storedKeys';

/** All changes within this time make one write. */
const WRITE_DELAY = 200;

/** Characters. A larger file is written anew only when its changes have grown to this. */
const LARGE = 256_000;

const write = async (files: Files, key: StoredKey, state: RootState) => {
  const file = files.get(key);
  if (!file) throw new Error(`The stored state "${key.name}" has not been read yet.`);
  const fields = fieldsOf(key, state);
  const { base } = file;
  // Nothing of a person who has left may stay behind in a large file.
  const owner = `${state.AuthReducer.user?.id}:`;
  const isOwn = base?.stamp?.startsWith(owner) ?? true;
  if (isOwn && shallowEqual(fields, file.written)) return;
  const changes =
    base && isOwn && JSON.stringify({ stamp: base.stamp, state: { changes: findChanges(base.state, fields) } });
  if (changes && changes.length < LARGE) await stateFiles.write(changesFileOf(key.name), changes);
  else {
    const stored: StoredState = { version: key.version, isMoved: file.isMoved, state: fields };
    const text = toText(stored, key === rootKey ? 4 : 3) as string;
    const stamp = text.length > LARGE ? `${owner}${Date.now()}-${Math.random()}` : undefined;
    file.base = undefined;
    await stateFiles.write(key.name, stamp ? `{"stamp":"${stamp}",${text.slice(1)}` : text);
    if (stamp) file.base = { ...stored, stamp };
    if (base) await stateFiles.remove(changesFileOf(key.name));
  }
  file.written = fields;
};

const writeAll = async (files: Files, state: RootState) => {
  const results = await Promise.allSettled(sliceKeys.map((key) => write(files, key, state)));
  const failed = results.find((result) => result.status === 'rejected');
  // As it was loaded, the root record may hold the only copy of a slice that now has a file of its own.
  if (!failed || files.get(rootKey)?.written) await write(files, rootKey, state);
  if (failed) throw failed.reason;
};

/**
 * Loads the stored state into the store and keeps the files like the store from then on. A file is written only after it
 * has been read, however long that takes.
 */
export const persistStore = (store: Store<RootState, UnknownAction>) => {
  const files: Files = new Map();
  const listeners = new Set<() => void>();
  let isOpen = false;
  const opened = loadState(store, files).then(() => {
    isOpen = true;
    for (const listener of listeners) listener();
  });

  const oneByOne = inTurn();
  let isPlanned = false;
  /** Resolves when the state as it is now is in the files. */
  const flush = async () => {
    await opened;
    await oneByOne(() => {
      isPlanned = false;
      return writeAll(files, store.getState());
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

  store.subscribe(() => {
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
  return { persistor, flush };
};
