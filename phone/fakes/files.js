const { classes, fakeExpoModules, isAndroid, phone } = require('../native');

/** The text of each file, by its address. */
phone.files = new Map();

const home = isAndroid
  ? 'file:///data/user/0/app.orvane'
  : 'file:///var/mobile/Containers/Data/Application/0A1B2C3D-0000-4000-8000-00000000000A';

const FOLDER = Symbol.for('folder');
const pathOf = (uri) => uri.replace(/\/$/, '');
const read = (uri) => {
  if (!phone.files.has(uri)) throw new Error(`${uri} does not exist`);
  return phone.files.get(uri);
};

fakeExpoModules({
  FileSystem: classes('FileSystemDirectory', 'FileSystemDownloadTask'), // more in transfers.js
  ExponentFileSystem: {
    documentDirectory: `${home}/${isAndroid ? 'files' : 'Documents'}/`,
    cacheDirectory: `${home}/${isAndroid ? 'cache' : 'Library/Caches'}/`,
    getInfoAsync: (uri) => {
      const file = phone.files.get(pathOf(uri));
      return { exists: file !== undefined, isDirectory: file === FOLDER, size: file?.length, modificationTime: 0 };
    },
    makeDirectoryAsync: (uri) => phone.files.set(pathOf(uri), FOLDER),
    readDirectoryAsync: (uri) =>
      read(uri) && [...phone.files.keys()].flatMap((path) => path.split(`${uri}/`)[1]?.match(/^[^/]+$/) ?? []),
    readAsStringAsync: read,
    writeAsStringAsync: (uri, text) => phone.files.set(uri, text),
    copyAsync: ({ from, to }) => phone.files.set(to, read(from)),
    moveAsync: ({ from, to }) => phone.files.set(to, read(from)).delete(from),
    deleteAsync: (uri) => {
      for (const path of phone.files.keys()) if (`${path}/`.startsWith(`${uri}/`)) phone.files.delete(path);
    },
  },
  StoragePermissionModule: { sharedStorageFolder: '', downloadFolder: '', externalAppFolder: '' },
});
