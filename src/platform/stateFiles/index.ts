import { files } from '../files';
import type { StateFiles } from './types';
import { createStateFiles } from './versions';

const folder = `${files.documentsFolder}/state`;
const path = (name: string) => `${folder}/${name}`;

export const stateFiles = createStateFiles({
  names: async () => {
    await files.makeFolder(folder);
    return files.list(folder);
  },
  read: (name) => files.readText(path(name)),
  write: async (name, text) => {
    const part = path(`${name}.part`);
    try {
      await files.writeText(part, text);
      await files.move(part, path(name));
    } catch (failure) {
      await files.remove(part).catch(() => {}); // or each new try would leave another part on the disk
      throw failure;
    }
  },
  rename: (from, to) => files.move(path(from), path(to)),
  remove: (name) => files.remove(path(name)),
}) satisfies StateFiles;
