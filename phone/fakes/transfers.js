const { send } = require('../http');
const { emitFromExpoModule, fakeExpoModules, nothing, phone } = require('../native');

class FileSystemFile {
  constructor(uri) {
    this.uri = uri;
  }
  validatePath() {
    if (!this.uri.startsWith('file:///')) throw new Error(`${this.uri} is not absolute`);
  }
}

class FileSystemUploadTask {
  async start(url, { uri }, { httpMethod, headers }) {
    if (!phone.files.has(uri)) throw new Error(`${uri} does not exist`);
    const { status, text, ...reply } = await send(httpMethod, url, Object.entries(headers), phone.files.get(uri));
    return { status, body: text, headers: reply.headers };
  }
  cancel() {}
}

/** Whether the phone has Android 9, where the download manager writes only where the app itself may. */
phone.isAndroid9 = false;
/** The downloads that Android's download manager knows, by id. */
phone.systemDownloads = new Map();
let downloads = 0;

const downloadBySystem = async (id, url, path, headers) => {
  const { status, text } = await send('GET', url, Object.entries(headers)).catch(() => ({ status: 1004 }));
  if (!phone.systemDownloads.has(id)) return;
  if (status === 200) phone.files.set(`file://${path}`, text);
  const done = { status: 'done', uri: `content://downloads/all_downloads/${id}` };
  phone.systemDownloads.set(id, status === 200 ? done : { status: 'failed', reason: status });
};

fakeExpoModules({
  SystemFilesModule: {
    startDownload: (url, path, _contentType, _title, headers) => {
      if (phone.isAndroid9 && !phone.granted.has('android.permission.WRITE_EXTERNAL_STORAGE'))
        throw new Error(`No permission to write to ${path}`);
      phone.systemDownloads.set(++downloads, { status: 'running' });
      downloadBySystem(downloads, url, path, headers);
      return downloads;
    },
    getDownload: (id) => phone.systemDownloads.get(id) ?? { status: 'failed', reason: 0 },
    removeDownload: (id) => void phone.systemDownloads.delete(id),
  },
  FileSystem: { FileSystemFile, FileSystemUploadTask },
  ExponentFileSystem: {
    downloadResumableStartAsync: async (url, uri, uuid, { headers }) => {
      if (!phone.files.has(uri.replace(/\/[^/]+$/, ''))) throw new Error(`Directory for '${uri}' doesn't exist.`);
      const reply = await send('GET', url, Object.entries(headers));
      const data = { totalBytesWritten: reply.text.length, totalBytesExpectedToWrite: -1 };
      emitFromExpoModule('ExponentFileSystem', 'expo-file-system.downloadProgress', { uuid, data });
      phone.files.set(uri, reply.text);
      // The headers' names keep the spelling of the server.
      const spelled = {
        'Content-Length': reply.headers['content-length'],
        'Content-Type': reply.headers['content-type'],
      };
      return { uri, status: reply.status, headers: spelled };
    },
    networkTaskCancelAsync: nothing,
  },
});
