/*
 * Reads and writes the state file of one key. A small file is always written whole. A large one is written once, with
 * all later changes in a second file. A stamp in both shows that they fit, as the app may end between two writes.
 */
import { delay } from 'es-toolkit';
import { shallowEqual } from 'react-redux';
import { logException } from '@/core/logging';
import { keyValue } from '@/platform/keyValue';
import { randomId } from '@/platform/randomId';
import { stateFiles } from '@/platform/stateFiles';
import { type Fields, parseStoredState, type StoredState } from '../migrations';
import { rootKey, type StoredKey } from '../storedKeys';
import { toText } from './recordTexts';
import { type Changes, findChanges, NO_CHANGES, withChanges } from './stateChanges';

/** In characters; tests lower them. */
export const fileLimits = {
  /** A longer file is a large one. */
  whole: 32_000,
  /** If the changes reach this length, or half the length of the file, the whole file is written again. */
  changes: 256_000,
  /**
   * The whole file is also written again if the changes grow by this much at once, as after a large refresh: every
   * later write would have to repeat them.
   */
  growth: 64_000,
};

const READ_AGAIN_AFTER = 1000;

export const changesFileOf = (name: string) => `${name}-changes`;

/** A large file as it was last written. `changesLength` is the length of the changes at their last write. */
type Base = { stamp: string; state: Fields; length: number; changesLength: number };

/** The state of a file that the app has read. */
export type StoredFile = {
  /** The fields as they are on the device; undefined if the file has to be written again. */
  written?: Fields;
  /** The large file, while changes may be written beside it. */
  base?: Base;
  isMoved?: boolean;
  /** The older versions of the file belong to a user who has left, and have to be removed. */
  isLeft?: boolean;
  /** The changes beside the file are not used. The next write has to replace them too. */
  hasUnusedChanges?: boolean;
};

/**
 * Reads a file. If the device does not hand it out, for example while it is locked, this tries again. If the file is
 * damaged, its previous version is used, or none.
 */
const read = async (name: string) => {
  let isDamaged = false;
  let length = 0;
  const parse = (text: string) => {
    try {
      const stored = parseStoredState(text);
      length = text.length;
      return stored;
    } catch (failure) {
      // The parser's own message is not reported, because it quotes the stored text.
      if (!isDamaged) logException(new SyntaxError('The stored state is damaged.'), `loadState:${name}`);
      isDamaged = true;
      throw failure;
    }
  };
  for (let isReported = false; ; isReported = true) {
    try {
      return { stored: await stateFiles.read(name, parse), isDamaged, length };
    } catch (failure) {
      if (failure instanceof SyntaxError) return { stored: null, isDamaged, length };
      if (!isReported) logException(failure, `loadState:${name}`);
      await delay(READ_AGAIN_AFTER);
    }
  }
};

/**
 * Reads a file and applies the changes beside it. `isDamaged` means that an older, sound version was read instead.
 * Fails if the changes do not fit the file.
 */
export const readStoredFile = async ({ name }: StoredKey) => {
  const [{ stored, isDamaged, length }, beside] = await Promise.all([read(name), read(changesFileOf(name))]);
  if (!stored?.stamp || beside.stored?.stamp !== stored.stamp) return { stored, isDamaged, base: undefined };
  const base: Base = { stamp: stored.stamp, state: stored.state, length, changesLength: beside.length };
  const state = withChanges(stored.state, beside.stored.state as Changes) as Fields;
  return { stored: { ...stored, state }, isDamaged, base };
};

/** Keeps a file that was read but can't be used: the next write sets it aside instead of replacing it. */
export const keepStoredFile = ({ name }: StoredKey): StoredFile => {
  stateFiles.keep(name);
  stateFiles.keep(changesFileOf(name));
  return { hasUnusedChanges: true };
};

const changesText = (stamp: string | undefined, changes = NO_CHANGES) => JSON.stringify({ stamp, state: changes });

const wholeText = (key: StoredKey, stored: StoredState) => toText(stored, key === rootKey ? 4 : 3) as string;

const writeWhole = async (key: StoredKey, file: StoredFile, stored: StoredState) => {
  file.base = undefined;
  const plain = wholeText(key, stored);
  const stamp = plain.length > fileLimits.whole ? randomId() : undefined;
  const text = stamp ? `{"stamp":"${stamp}",${plain.slice(1)}` : plain;
  await stateFiles.write(key.name, text);
  // Written twice, so that the previous version is an exact copy, which the changes fit if this one is damaged.
  if (stamp) await stateFiles.write(key.name, text);
  // The changes are written last. They show the next start that both copies exist.
  if (stamp || file.hasUnusedChanges) await stateFiles.write(changesFileOf(key.name), changesText(stamp));
  file.hasUnusedChanges = false;
  if (stamp) file.base = { stamp, state: stored.state, length: text.length, changesLength: 0 };
};

/** Writes the changes beside a large file. False if there are too many: the whole file has to be written. */
const writeChanges = async (key: StoredKey, base: Base, fields: Fields) => {
  const text = changesText(base.stamp, findChanges(base.state, fields));
  if (text.length >= Math.min(fileLimits.changes, base.length / 2, base.changesLength + fileLimits.growth))
    return false;
  await stateFiles.write(changesFileOf(key.name), text);
  base.changesLength = text.length;
  return true;
};

/** Removes a former user's data: all other files can go once the state is in one that needs no other. */
const removeWhatWasLeft = async (key: StoredKey, file: StoredFile, stored: StoredState) => {
  file.base = undefined;
  await stateFiles.write(key.name, wholeText(key, stored));
  await stateFiles.removeOlder(key.name);
  await stateFiles.remove(changesFileOf(key.name));
  if (file.isMoved) await keyValue.remove(key.name);
};

export const writeStoredFile = async (key: StoredKey, file: StoredFile, fields: Fields) => {
  const stored: StoredState = { version: key.version, isMoved: file.isMoved, state: fields };
  if (file.isLeft) await removeWhatWasLeft(key, file, stored);
  else if (shallowEqual(fields, file.written)) return;
  const isWritten = file.base && (await writeChanges(key, file.base, fields));
  if (!isWritten) await writeWhole(key, file, stored);
  file.written = fields;
  file.isLeft = false;
};
