import { SystemFilesModule } from '../../../modules/system-files';
import type { FileTransfer } from './types';

const POLL_INTERVAL = 500;

const pause = () => new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));

export const fileTransfer = {
  downloadBySystem: async ({ url, headers, path, contentType, title, limit }) => {
    if (!SystemFilesModule) throw new Error('This device downloads no files by itself');
    const id = await SystemFilesModule.startDownload(url, path, contentType, title, headers);
    const end = Date.now() + limit;
    // Asked for rather than announced: these questions rest while the app is in the background, where it may open nothing.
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
