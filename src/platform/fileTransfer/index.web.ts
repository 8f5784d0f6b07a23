import { browserFiles } from '../files/browserFiles';
import type { FileTransfer } from './types';

export const fileTransfer = {
  downloadBySystem: async ({ url, headers, path, limit }) => {
    const reply = await fetch(url, { headers, signal: AbortSignal.timeout(limit) });
    if (!reply.ok) throw new Error(`The download failed (${reply.status})`);
    await browserFiles.writeBytes(path, await reply.arrayBuffer());
    return path;
  },
} satisfies FileTransfer;
