import { File } from 'expo-file-system';
import { createDownloadResumable, FileSystemSessionType } from 'expo-file-system/legacy'; // the newer task hides the status
import { SystemFilesModule } from '../../../modules/system-files';
import { files } from '../files';
import type { FileTransfer } from './types';

const POLL_INTERVAL = 500;

const pause = () => new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));

export const fileTransfer = {
  // Not the background session of iOS: without a connection it would wait instead of failing.
  upload: async ({ url, headers, path, signal }) =>
    new File(await files.displayUrl(path)).upload(url, { headers, signal, sessionType: 'foreground' }),

  download: async ({ url, headers, path, signal, onProgress }) => {
    const task = createDownloadResumable(
      url,
      await files.displayUrl(path),
      { headers, sessionType: FileSystemSessionType.FOREGROUND },
      ({ totalBytesWritten, totalBytesExpectedToWrite }) => onProgress(totalBytesWritten, totalBytesExpectedToWrite),
    );
    const cancel = () => task.cancelAsync().catch(() => {});
    signal.addEventListener('abort', cancel);
    try {
      const reply = signal.aborted ? undefined : await task.downloadAsync();
      if (!reply) throw new Error('The download was given up');
      const header = (name: string) =>
        Object.entries(reply.headers).find(([key]) => key.toLowerCase() === name.toLowerCase())?.[1];
      return { status: reply.status, header };
    } finally {
      signal.removeEventListener('abort', cancel);
      cancel(); // cancelling is the only way to remove the task's listener
    }
  },

  downloadBySystem: async ({ url, headers, path, contentType, title, limit }) => {
    if (!SystemFilesModule) throw new Error('This device downloads no files by itself');
    const id = await SystemFilesModule.startDownload(url, path, contentType, title, headers);
    const end = Date.now() + limit;
    // Ask for the state again and again. This stops while the app is in the background, so that the file is only
    // opened once the app is back, as Android demands.
    while (true) {
      const download = await SystemFilesModule.getDownload(id);
      if (download.status === 'done') return download.uri;
      if (download.status === 'failed') throw new Error(`The download failed (${download.reason})`);
      if (Date.now() >= end) {
        await SystemFilesModule.removeDownload(id);
        throw new Error('The download took too long');
      }
      await pause();
    }
  },
} satisfies FileTransfer;
