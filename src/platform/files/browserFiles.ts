import { browserTable } from '../browserDatabase';
import { plainPath } from './paths';

type Entry = { bytes: ArrayBuffer; lastModified: number } | 'folder';

const table = browserTable<Entry>('files');

/** The folders that always exist, as on a phone. */
const OWN_FOLDERS = ['/documents', '/cache'];

const below = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);
const parentOf = (path: string) => path.slice(0, path.lastIndexOf('/'));

/** The files of the phone that the browser plays, for the other parts of the platform that read or write them. */
export const browserFiles = {
  entry: async (path: string): Promise<Entry | undefined> =>
    OWN_FOLDERS.includes(plainPath(path)) ? 'folder' : table.get(plainPath(path)),
  /** The paths of all that is in a folder and in the folders below it. */
  pathsBelow: (folder: string) => table.keys(below(plainPath(folder))),

  makeFolder: async (path: string) => {
    for (let folder = plainPath(path); folder; folder = parentOf(folder)) await table.set(folder, 'folder');
  },

  readBytes: async (path: string): Promise<ArrayBuffer> => {
    const entry = await browserFiles.entry(path);
    if (!entry || entry === 'folder') throw new Error(`There is no file ${path}`);
    return entry.bytes;
  },

  writeBytes: async (path: string, bytes: ArrayBuffer, lastModified = Date.now()) => {
    const target = plainPath(path);
    if ((await browserFiles.entry(parentOf(target))) !== 'folder') throw new Error(`There is no folder for ${target}`);
    await table.set(target, { bytes, lastModified });
  },

  remove: async (path: string) => table.remove([plainPath(path), ...(await browserFiles.pathsBelow(path))]),
};
