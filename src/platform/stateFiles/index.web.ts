import '../files'; // adds its part of `window.device` at the start, not only at its first use
import { browserTable } from '../browserDatabase';
import type { StateFiles } from './types';
import { createStateFiles } from './versions';

const table = browserTable<string>('state');

export const stateFiles = createStateFiles({
  names: () => table.keys(),
  read: async (name) => {
    const text = await table.get(name);
    if (text === undefined) throw new Error(`There is no file ${name}`);
    return text;
  },
  write: table.set,
  rename: table.rename,
  remove: (name) => table.remove([name]),
}) satisfies StateFiles;
