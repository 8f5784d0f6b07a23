import * as FileSystem from 'expo-file-system/legacy'; // the newer calls for writing block the script
import { StoragePermissionModule } from '../../../modules/all-files-access';
import { SystemFilesModule } from '../../../modules/system-files';
import { inTodaysFolder, plainPath } from './paths';
import type { Files } from './types';

const documentsFolder = plainPath(FileSystem.documentDirectory ?? '');

const encoded = (path: string) => path.split('/').map(encodeURIComponent).join('/');

/**
 * Turns a path into an address. Pickers also return other addresses, such as "content://", which are used as they are.
 */
const uriOf = (path: string) =>
  /^(?!file:)[a-z-]+:\/\//.test(path) ? path : `file://${encoded(inTodaysFolder(plainPath(path), documentsFolder))}`;

/** Slow for a folder: it adds up the sizes of everything in it, on the thread that also writes the app's state. */
const infoOf = (path: string) => FileSystem.getInfoAsync(uriOf(path));

const stat = async (folder: string, filename: string) => {
  const path = `${folder}/${filename}`;
  const info = await infoOf(path);
  if (!info.exists) return [];
  const type = info.isDirectory ? ('directory' as const) : ('file' as const);
  return [{ filename, path, size: info.size, type, lastModified: Math.round(info.modificationTime * 1000) }];
};

const list = (folder: string) => FileSystem.readDirectoryAsync(uriOf(folder));

const isFolder = (path: string) =>
  list(path).then(
    () => true,
    () => false,
  );

/**
 * The app's own module for a path in `folder`, which lies in the shared storage: the library can make and remove
 * nothing there.
 */
const ownModuleIn = (folder: string, path: string) =>
  folder && plainPath(path).startsWith(`${folder}/`) ? SystemFilesModule : null;
const { externalAppFolder, sharedStorageFolder } = StoragePermissionModule;

export const files = {
  documentsFolder,
  cacheFolder: plainPath(FileSystem.cacheDirectory ?? ''),
  downloadFolder: StoragePermissionModule.downloadFolder,
  externalAppFolder,
  sharedStorageFolder,

  exists: async (path) => (await infoOf(path)).exists,
  isFolder,
  makeFolder: async (path) => {
    if (await isFolder(path)) return;
    await (ownModuleIn(sharedStorageFolder, path)?.makeFolder(plainPath(path)) ??
      FileSystem.makeDirectoryAsync(uriOf(path), { intermediates: true }));
  },
  list,
  listStats: async (folder) => {
    const path = plainPath(folder);
    const names = await list(folder);
    return (await Promise.all(names.map((name) => stat(path, name)))).flat();
  },
  size: async (path) => {
    const info = await infoOf(path);
    if (!info.exists) throw new Error(`There is no file ${path}`);
    return info.size;
  },
  readText: (path) => FileSystem.readAsStringAsync(uriOf(path)),
  writeText: (path, text) =>
    ownModuleIn(externalAppFolder, path)?.writeText(plainPath(path), text) ??
    FileSystem.writeAsStringAsync(uriOf(path), text),
  appendText: (path, text) => FileSystem.writeAsStringAsync(uriOf(path), text, { append: true }),
  copy: (from, to) => FileSystem.copyAsync({ from: uriOf(from), to: uriOf(to) }),
  move: (from, to) => FileSystem.moveAsync({ from: uriOf(from), to: uriOf(to) }),
  remove: (path) =>
    ownModuleIn(externalAppFolder, path)?.remove(plainPath(path)) ??
    FileSystem.deleteAsync(uriOf(path), { idempotent: true }),
  hash: async (path) => {
    if (!SystemFilesModule) throw new Error('This device hashes no files');
    return SystemFilesModule.sha512(plainPath(path));
  },
  displayUrl: async (path) => uriOf(path),
} satisfies Files;
