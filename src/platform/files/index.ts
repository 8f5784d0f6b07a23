import { CryptoDigestAlgorithm, digest } from 'expo-crypto';
import { File } from 'expo-file-system';
import * as FileSystem from 'expo-file-system/legacy'; // the newer calls for writing block the script
import { StoragePermissionModule } from '../../../modules/all-files-access';
import { hexadecimal, inTodaysFolder, plainPath } from './paths';
import type { Files } from './types';

const documentsFolder = plainPath(FileSystem.documentDirectory ?? '');

const encoded = (path: string) => path.split('/').map(encodeURIComponent).join('/');

/** Pickers also hand over addresses of other kinds, such as "content://", which can be copied as they are. */
const uriOf = (path: string) =>
  /^(?!file:)[a-z-]+:\/\//.test(path) ? path : `file://${encoded(inTodaysFolder(plainPath(path), documentsFolder))}`;

const stat = async (folder: string, filename: string) => {
  const path = `${folder}/${filename}`;
  const info = await FileSystem.getInfoAsync(uriOf(path));
  if (!info.exists) return [];
  const type = info.isDirectory ? ('directory' as const) : ('file' as const);
  return [{ filename, path, size: info.size, type, lastModified: Math.round(info.modificationTime * 1000) }];
};

const isFolder = async (path: string) => {
  const info = await FileSystem.getInfoAsync(uriOf(path));
  return info.exists && info.isDirectory;
};

const list = (folder: string) => FileSystem.readDirectoryAsync(uriOf(folder));

export const files = {
  documentsFolder,
  cacheFolder: plainPath(FileSystem.cacheDirectory ?? ''),
  downloadFolder: StoragePermissionModule.downloadFolder,
  externalAppFolder: StoragePermissionModule.externalAppFolder,
  sharedStorageFolder: StoragePermissionModule.sharedStorageFolder,

  exists: async (path) => (await FileSystem.getInfoAsync(uriOf(path))).exists,
  isFolder,
  makeFolder: async (path) => {
    if (await isFolder(path)) return;
    await FileSystem.makeDirectoryAsync(uriOf(path), { intermediates: true });
  },
  list,
  listStats: async (folder) => {
    const path = plainPath(folder);
    const names = await list(folder);
    return (await Promise.all(names.map((name) => stat(path, name)))).flat();
  },
  size: async (path) => {
    const info = await FileSystem.getInfoAsync(uriOf(path));
    if (!info.exists) throw new Error(`There is no file ${path}`);
    return info.size;
  },
  readText: (path) => FileSystem.readAsStringAsync(uriOf(path)),
  writeText: (path, text) => FileSystem.writeAsStringAsync(uriOf(path), text),
  copy: (from, to) => FileSystem.copyAsync({ from: uriOf(from), to: uriOf(to) }),
  move: (from, to) => FileSystem.moveAsync({ from: uriOf(from), to: uriOf(to) }),
  remove: (path) => FileSystem.deleteAsync(uriOf(path), { idempotent: true }),
  hash: async (path) => hexadecimal(await digest(CryptoDigestAlgorithm.SHA512, await new File(uriOf(path)).bytes())),
  displayUrl: async (path) => uriOf(path),
} satisfies Files;
