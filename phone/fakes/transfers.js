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

fakeExpoModules({
  FileSystem: { FileSystemFile, FileSystemUploadTask },
  ExponentFileSystem: {
    downloadResumableStartAsync: async (url, uri, uuid, { headers }) => {
      if (!phone.files.has(uri.replace(/\/[^/]+$/, ''))) throw new Error(`Directory for '${uri}' doesn't exist.`);
      const reply = await send('GET', url, Object.entries(headers));
      const data = { totalBytesWritten: reply.text.length, totalBytesExpectedToWrite: -1 };
      emitFromExpoModule('ExponentFileSystem', 'expo-file-system.downloadProgress', { uuid, data });
      phone.files.set(uri, reply.text);
      // The names keep the server's own spelling.
      const spelled = {
        'Content-Length': reply.headers['content-length'],
        'Content-Type': reply.headers['content-type'],
      };
      return { uri, status: reply.status, headers: spelled };
    },
    networkTaskCancelAsync: nothing,
  },
});
