import { offerToTests } from '../testDevice';
import { browserFiles } from './browserFiles';
import { hexadecimal, plainPath } from './paths';
import { revokeLater } from './revokeLater';
import { offerSideLoadedPhone } from './sideLoaded';
import type { Files } from './types';

const storage = '/storage/emulated/0';

const bytesOf = (text: string) => new TextEncoder().encode(text).buffer;
const shown = new Map<string, { url: string; lastModified: number }>();

const isFolder = async (path: string) => (await browserFiles.entry(path)) === 'folder';

const list = async (folder: string) => {
  if (!(await isFolder(folder))) throw new Error(`There is no folder ${folder}`);
  const start = plainPath(folder).length + 1;
  const names = (await browserFiles.pathsBelow(folder)).map((path) => path.slice(start));
  return names.filter((name) => !name.includes('/'));
};

const readText = async (path: string) => new TextDecoder().decode(await browserFiles.readBytes(path));

const copy = async (from: string, to: string) => browserFiles.writeBytes(to, await browserFiles.readBytes(from));

export const files = {
  documentsFolder: '/documents',
  cacheFolder: '/cache',
  downloadFolder: `${storage}/Download`,
  externalAppFolder: `${storage}/Android/data/app.orvane/files`,
  sharedStorageFolder: storage,

  exists: async (path) => (await browserFiles.entry(path)) !== undefined,
  isFolder,
  makeFolder: browserFiles.makeFolder,
  list,
  listStats: async (folder) =>
    Promise.all(
      (await list(folder)).map(async (filename) => {
        const path = `${plainPath(folder)}/${filename}`;
        const entry = await browserFiles.entry(path);
        return !entry || entry === 'folder'
          ? { filename, path, size: 0, type: 'directory' as const, lastModified: 0 }
          : { filename, path, size: entry.bytes.byteLength, type: 'file' as const, lastModified: entry.lastModified };
      }),
    ),
  size: async (path) => (await browserFiles.readBytes(path)).byteLength,
  readText,
  writeText: (path, text) => browserFiles.writeBytes(path, bytesOf(text)),
  appendText: async (path, text) => {
    const before = (await browserFiles.entry(path)) ? await readText(path) : '';
    await browserFiles.writeBytes(path, bytesOf(before + text));
  },
  copy,
  move: async (from, to) => {
    await copy(from, to);
    await browserFiles.remove(from);
  },
  remove: browserFiles.remove,
  hash: async (path) => hexadecimal(await crypto.subtle.digest('SHA-512', await browserFiles.readBytes(path))),
  displayUrl: async (path) => {
    const entry = await browserFiles.entry(path);
    if (!entry || entry === 'folder') throw new Error(`There is no file ${path}`);
    const { bytes, lastModified } = entry;
    const before = shown.get(path);
    if (before?.lastModified === lastModified) return before.url;
    if (before) revokeLater(before.url);
    const url = URL.createObjectURL(new Blob([bytes]));
    shown.set(path, { url, lastModified });
    return url;
  },
} satisfies Files;

offerToTests('files', {
  write: async (path, text, lastModified) => {
    await browserFiles.makeFolder(path.slice(0, path.lastIndexOf('/')));
    await browserFiles.writeBytes(path, bytesOf(text), lastModified);
  },
  paths: () => browserFiles.pathsBelow(''),
});
offerSideLoadedPhone(storage);
