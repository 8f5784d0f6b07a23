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
    await files.writeText(path(`${name}.part`), text);
    await files.move(path(`${name}.part`), path(name));
  },
  rename: (from, to) => files.move(path(from), path(to)),
  remove: (name) => files.remove(path(name)),
}) satisfies StateFiles;
