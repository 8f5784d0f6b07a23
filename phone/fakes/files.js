const { createHash } = require('node:crypto');
const { setTimeout: sleep } = require('node:timers/promises');
const { classes, fakeExpoModules, isAndroid, phone } = require('../native');

/** The text of each file, by its address. */
phone.files = new Map();
/** The time of a file's last change, by its address, where a test has set it. */
phone.fileTimes = new Map();
/** The addresses of the files whose content has been handed to the script. */
phone.filesRead = new Set();
/** The addresses of the folders whose size has been added up. */
phone.foldersWalked = new Set();
phone.hasAllFilesAccess = false;
/** How long the storage takes to read a file, in milliseconds. */
phone.readingTakes = 0;

const SHARED = '/storage/emulated/0';
const EXTERNAL = `${SHARED}/Android/data/app.orvane/files`;
const home = isAndroid
  ? 'file:///data/user/0/app.orvane'
  : 'file:///var/mobile/Containers/Data/Application/0A1B2C3D-0000-4000-8000-00000000000A';

const FOLDER = Symbol.for('folder');
const pathOf = (uri) => uri.replace(/\/$/, '');
const uriOf = (path) => `file://${path.split('/').map(encodeURIComponent).join('/')}`;
const isShared = (uri) => uri.startsWith(`file://${SHARED}/`);
/**
 * Whether the app cannot see a file. Without the permission it sees nothing of the shared storage, and never another
 * app's `Android/data`.
 */
const isHidden = (uri) =>
  isShared(uri) && !uri.includes(EXTERNAL) && (!phone.hasAllFilesAccess || uri.includes('/Android/data/'));
/**
 * Fails for new files in the shared storage: the library checks whether the path itself can be written, which is only
 * true for existing ones.
 */
const ensureWritable = (uri) => {
  if (isShared(uri) && (isHidden(uri) || !phone.files.has(uri))) throw new Error(`Location '${uri}' isn't writable.`);
};
const read = (uri) => {
  if (isHidden(uri) || !phone.files.has(uri)) throw new Error(`${uri} does not exist`);
  return phone.files.get(uri);
};

const remove = (uri) => {
  for (const path of phone.files.keys()) if (`${path}/`.startsWith(`${uri}/`)) phone.files.delete(path);
};

fakeExpoModules({
  FileSystem: classes('FileSystemDirectory', 'FileSystemDownloadTask'), // more in transfers.js
  ExponentFileSystem: {
    documentDirectory: `${home}/${isAndroid ? 'files' : 'Documents'}/`,
    cacheDirectory: `${home}/${isAndroid ? 'cache' : 'Library/Caches'}/`,
    getInfoAsync: (uri) => {
      const file = isHidden(uri) ? undefined : phone.files.get(pathOf(uri));
      if (file === FOLDER) phone.foldersWalked.add(uri);
      const modificationTime = (phone.fileTimes.get(uri) ?? 0) / 1000;
      return { exists: file !== undefined, isDirectory: file === FOLDER, size: file?.length, modificationTime };
    },
    makeDirectoryAsync: (uri) => {
      ensureWritable(uri);
      phone.files.set(pathOf(uri), FOLDER);
    },
    readDirectoryAsync: (uri) => {
      if (read(uri) !== FOLDER) throw new Error(`${uri} is no folder`);
      return [...phone.files.keys()]
        .flatMap((path) => path.split(`${uri}/`)[1]?.match(/^[^/]+$/) ?? [])
        .map(decodeURIComponent);
    },
    readAsStringAsync: async (uri) => {
      phone.filesRead.add(uri);
      if (phone.readingTakes) await sleep(phone.readingTakes);
      return read(uri);
    },
    writeAsStringAsync: (uri, text, options) => {
      ensureWritable(uri);
      phone.files.set(uri, ((options?.append && phone.files.get(uri)) || '') + text);
    },
    copyAsync: ({ from, to }) => phone.files.set(to, read(from)),
    moveAsync: ({ from, to }) => phone.files.set(to, read(from)).delete(from),
    deleteAsync: (uri) => {
      ensureWritable(`${uri}/..`);
      remove(uri);
    },
  },
  StoragePermissionModule: {
    sharedStorageFolder: isAndroid ? SHARED : '',
    downloadFolder: isAndroid ? `${SHARED}/Download` : '',
    externalAppFolder: isAndroid ? EXTERNAL : '',
    isExternalStorageManager: () => phone.hasAllFilesAccess,
    openManageStorageSettings: () => phone.settingsPages.push('all files') > 0,
  },
  SystemFilesModule: {
    makeFolder: (path) => void phone.files.set(uriOf(path), FOLDER),
    writeText: (path, text) => void phone.files.set(uriOf(path), text),
    remove: (path) => remove(uriOf(path)),
    sha512: (path) =>
      createHash('sha512')
        .update(read(uriOf(path)))
        .digest('hex'),
  },
});
