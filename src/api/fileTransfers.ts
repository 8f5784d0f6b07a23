import { omit } from 'es-toolkit';
import { AerowyndError, ApiError, convertFileTransferError, normalizeError } from '@/core/errors';
import { files } from '@/platform/files';
import { fileTransfer } from '@/platform/fileTransfer';
import type { Download } from '@/platform/fileTransfer/types';
import type { RequestHeaders } from './headers';
import { withRenewal } from './renewal';
import type { ReplyCheck } from './replies';
import { abortable } from './send';

type Upload = { url: string; path: string; contentType: string; headers: RequestHeaders };

const noReply = (failure: unknown): never => {
  throw new ApiError(normalizeError(failure).message, 'request');
};

const parse = (body: string): unknown => {
  try {
    return JSON.parse(body);
  } catch {
    return undefined;
  }
};

/**
 * Posts a file, and answers with the reply's body or with 204. A body that fails `isReply` counts as no reply. The caller
 * reports a failure.
 */
export const uploadFile = <T>({ url, path, contentType, headers }: Upload, isReply: ReplyCheck) =>
  abortable((signal) =>
    withRenewal(url, { ...headers, 'Content-Type': contentType }, async (sent) => {
      const { status, body } = await fileTransfer.upload({ url, path, headers: sent, signal }).catch(noReply);
      if (status === 204) return 204 as const;
      if (status < 200 || status > 299)
        throw await convertFileTransferError({ url, status, json: () => JSON.parse(body), text: () => body });
      const reply = parse(body);
      return isReply(reply) ? (reply as T) : noReply('The reply could not be read');
    }),
  );

type Wanted = Pick<Download, 'url' | 'path' | 'onProgress'> & { contentType?: string | null; headers: RequestHeaders };

const isWebPage = (contentType?: string | null) => Boolean(contentType?.startsWith('text/html'));

const checkLength = async (path: string, length: number) => {
  const size = await files.size(path).catch(() => {
    throw new AerowyndError('Could not verify downloaded file');
  });
  if (size < length) throw new AerowyndError(`Incomplete: got ${size} of ${length} bytes`);
};

/** Fetches a file into `path`, whose folder must exist. A failure leaves nothing there; the caller reports it. */
export const downloadFile = ({ contentType, headers, ...download }: Wanted) =>
  abortable((signal) =>
    withRenewal(download.url, omit(headers, ['Content-Type']), async (sent) => {
      try {
        const { status, header } = await fileTransfer.download({ ...download, headers: sent, signal }).catch(noReply);
        if (status !== 200) throw new ApiError(`Server error: HTTP ${status}`, 'response', undefined, status);
        if (isWebPage(header('content-type')) && !isWebPage(contentType)) noReply('The reply is not the file');
        const length = Number(header('content-length'));
        if (length > 0) await checkLength(download.path, length);
      } catch (failure) {
        await files.remove(download.path).catch(() => {});
        throw failure;
      }
    }),
  );
