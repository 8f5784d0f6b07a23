import { createQueue } from '../createQueue';
import type { StateFiles } from './types';

export type StateFolder = {
  names(): Promise<string[]>;
  read(name: string): Promise<string>;
  /** Writes a new file, whose name appears only when it is complete. */
  write(name: string, text: string): Promise<void>;
  rename(from: string, to: string): Promise<void>;
  remove(name: string): Promise<void>;
};

/** `isTaken` says that the app has loaded what is in the file, so that a newer one may replace it. */
type Version = { number: number; isTaken: boolean };

/**
 * Each write makes a new file with a higher number, and only then removes older ones. The one before the newest stays
 * as a fallback. A file that the app has not loaded is renamed instead of removed.
 */
export const createStateFiles = (folder: StateFolder): StateFiles => {
  const queues = new Map<string, ReturnType<typeof createQueue>>();
  const notTaken = new Set<string>();
  /** The names of files that were set aside, or left by a write that was interrupted. */
  const leftovers = new Set<string>();
  let listing: Promise<Map<string, Version[]>> | undefined;

  const nameOf = (key: string, { number }: Version) => `${encodeURIComponent(key)}.${number}`;

  const list = async () => {
    const found = new Map<string, Version[]>();
    for (const name of await folder.names()) {
      const [, key, number] = /^(.+)\.(\d+)$/.exec(name) ?? [];
      if (!key || !number) {
        leftovers.add(name);
        continue;
      }
      const versions = [...(found.get(key) ?? []), { number: Number(number), isTaken: false }];
      found.set(
        key,
        versions.sort((a, b) => b.number - a.number),
      );
    }
    return found;
  };

  /** The versions of a key, the newest first. Callers change this list in place. */
  const versionsOf = async (key: string) => {
    listing ??= list().catch((error) => {
      listing = undefined;
      throw error;
    });
    const all = await listing;
    const name = encodeURIComponent(key);
    const versions = all.get(name) ?? [];
    all.set(name, versions);
    return versions;
  };

  const queueOf = (key: string) => {
    const queue = queues.get(key) ?? createQueue();
    queues.set(key, queue);
    return queue;
  };

  const drop = async (key: string, versions: Version[], version: Version) => {
    const name = nameOf(key, version);
    await (version.isTaken ? folder.remove(name) : folder.rename(name, `${name}.kept`));
    if (!version.isTaken) leftovers.add(`${name}.kept`);
    versions.splice(versions.indexOf(version), 1);
  };

  const removeAllBut = (key: string, newest: number) =>
    queueOf(key)(async () => {
      const versions = await versionsOf(key);
      for (const name of leftovers) {
        if (name.replace(/\.\d+\.[a-z]+$/, '') !== encodeURIComponent(key)) continue;
        await folder.remove(name);
        leftovers.delete(name);
      }
      // Remove the oldest first. If the removal is interrupted, no outdated version is left as the newest.
      for (const version of versions.slice(newest).reverse()) {
        await folder.remove(nameOf(key, version));
        versions.pop();
      }
    });

  return {
    read: async (key, parse) => {
      const versions = await versionsOf(key);
      let failure: unknown;
      for (const version of [...versions]) {
        const text = await folder.read(nameOf(key, version));
        try {
          const value = parse(text);
          for (const one of versions) one.isTaken ||= one.number <= version.number;
          return value;
        } catch (error) {
          failure ??= error;
        }
      }
      if (failure) throw failure;
      return null;
    },

    write: (key, text) =>
      queueOf(key)(async () => {
        const versions = await versionsOf(key);
        if (notTaken.delete(key)) for (const version of versions) version.isTaken = false;
        // The clock makes the number differ from those of files that were set aside.
        const version = { number: Math.max(Date.now(), (versions[0]?.number ?? 0) + 1), isTaken: true };
        await folder.write(nameOf(key, version), text);
        const fallback = versions.find(({ isTaken }) => isTaken);
        const outdated = versions.filter((one) => one !== fallback);
        versions.unshift(version);
        try {
          for (const one of outdated) await drop(key, versions, one);
        } catch {
          // The new file is complete. The next write tries again to remove the old ones.
        }
      }),

    remove: (key) => removeAllBut(key, 0),
    removeOlder: (key) => removeAllBut(key, 1),

    keep: (key) => {
      notTaken.add(key);
    },
  };
};
