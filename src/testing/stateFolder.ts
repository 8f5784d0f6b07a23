import type { StateFolder } from '@/platform/stateFiles/versions';

/** The folder of the state files, in memory. */
export const createFolder = (texts = new Map<string, string>()) => {
  const take = (name: string) => {
    const text = texts.get(name);
    if (text === undefined) throw new Error(`no ${name}`);
    return text;
  };
  const folder: StateFolder = {
    names: async () => [...texts.keys()],
    read: async (name) => take(name),
    write: async (name, text) => {
      texts.set(name, text);
    },
    rename: async (from, to) => {
      texts.set(to, take(from));
      texts.delete(from);
    },
    remove: async (name) => {
      texts.delete(name);
    },
  };
  return { folder, texts };
};
