import { browserFiles } from '../files/browserFiles';
import type { FileTransfer } from './types';

/**
 * Milliseconds until an upload is given up. A phone ends a silent connection by itself; a browser would wait for ever.
 */
const UPLOAD_LIMIT = 300000;

const readAll = async (reply: Response, onChunk: (received: number) => void) => {
  const chunks: Uint8Array[] = [];
  let received = 0;
  const reader = reply.body?.getReader();
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) {
    chunks.push(next.value);
    received += next.value.length;
    onChunk(received);
  }
  const bytes = new Uint8Array(received);
  let offset = 0;
  for (const chunk of chunks) {
    bytes.set(chunk, offset);
    offset += chunk.length;
  }
  return bytes.buffer;
};

export const fileTransfer = {
  upload: async ({ url, headers, path, signal }) => {
    const body = await browserFiles.readBytes(path);
    signal.throwIfAborted();
    const given = new AbortController();
    const giveUp = () => given.abort();
    const timer = setTimeout(giveUp, UPLOAD_LIMIT);
    signal.addEventListener('abort', giveUp);
    try {
      const reply = await fetch(url, { method: 'POST', headers, body, signal: given.signal });
      return { status: reply.status, body: await reply.text() };
    } finally {
      clearTimeout(timer);
    }
  },

  download: async ({ url, headers, path, signal, onProgress }) => {
    const reply = await fetch(url, { headers, signal, cache: 'no-store' });
    const expected = Number(reply.headers.get('content-length'));
    const bytes = await readAll(reply, (received) => onProgress(received, expected));
    signal.throwIfAborted();
    await browserFiles.writeBytes(path, bytes);
    return { status: reply.status, header: (name) => reply.headers.get(name) ?? undefined };
  },

  downloadBySystem: async ({ url, headers, path, limit }) => {
    const reply = await fetch(url, { headers, signal: AbortSignal.timeout(limit) });
    if (!reply.ok) throw new Error(`The download failed (${reply.status})`);
    await browserFiles.writeBytes(path, await reply.arrayBuffer());
    return path;
  },
} satisfies FileTransfer;
