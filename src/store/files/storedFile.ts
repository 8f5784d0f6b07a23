/*
 * The file of one key. A small one is written whole each time. A large one is written once, and a second file beside it
 * holds all that has changed since; a stamp in both says that they belong together, so that the app may end between any
 * two writes.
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
  /** When its changes have grown to this, or to half its own length, it is written anew. */
  changes: 256_000,
  /** So it is when they grow by this at once, as in a large refresh: every later write would carry that along. */
  growth: 64_000,
};

const READ_AGAIN_AFTER = 1000;

export const changesFileOf = (name: string) => `${name}-changes`;

/** A large file. The length of its changes is that of their last write. */
type Base = { stamp: string; state: Fields; length: number; changesLength: number };

/** What the app knows of a file that it has read. */
export type StoredFile = {
  /** What the device holds; absent where the file must be written anew. */
  written?: Fields;
  /** The large file, while changes may be written beside it. */
  base?: Base;
  isMoved?: boolean;
  /** Its older versions belong to a person who has left. */
  isLeft?: boolean;
  /** Its changes wait to be set aside with it. */
  hasUnusedChanges?: boolean;
};

/**
 * A file that the device does not hand out, as while it is locked, is asked for again. For a damaged one the version
 * before it counts, or none; the next write sets it aside.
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
      // The parser's own message quotes the text.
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

/** `isDamaged`: what was read is the last sound copy. Fails for changes that do not fit their file. */
export const readStoredFile = async ({ name }: StoredKey) => {
  const [{ stored, isDamaged, length }, beside] = await Promise.all([read(name), read(changesFileOf(name))]);
  if (!stored?.stamp || beside.stored?.stamp !== stored.stamp) return { stored, isDamaged, base: undefined };
  const base: Base = { stamp: stored.stamp, state: stored.state, length, changesLength: beside.length };
  const state = withChanges(stored.state, beside.stored.state as Changes) as Fields;
  return { stored: { ...stored, state }, isDamaged, base };
};

/** For a file that was read and is not used: the next write sets it aside. */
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
  // The changes fit no older version: what stands in for a large file that gets damaged must be a copy of it.
  if (stamp) await stateFiles.write(key.name, text);
  // By these a start knows that both copies are there.
  if (stamp || file.hasUnusedChanges) await stateFiles.write(changesFileOf(key.name), changesText(stamp));
  file.hasUnusedChanges = false;
  if (stamp) file.base = { stamp, state: stored.state, length: text.length, changesLength: 0 };
};

/** False when they have become too many. */
const writeChanges = async (key: StoredKey, base: Base, fields: Fields) => {
  const text = changesText(base.stamp, findChanges(base.state, fields));
  if (text.length >= Math.min(fileLimits.changes, base.length / 2, base.changesLength + fileLimits.growth))
    return false;
  await stateFiles.write(changesFileOf(key.name), text);
  base.changesLength = text.length;
  return true;
};

/** First the state goes into a file that needs no other; then all others can go. */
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
