import mime from 'mime';
import { AerowyndError } from '@/core/errors';
import { files } from '@/platform/files';
import { plainPath } from '@/platform/files/paths';
import { getBaseDirectory } from '../rules/baseDirectory';

export const baseDirectoryExists = () => files.makeFolder(getBaseDirectory());

export const contentTypeOf = (path: string) => mime.getType(path) ?? 'application/octet-stream';

const extensionFor = (contentType?: string | null) => mime.getExtension(contentType ?? '') ?? 'bin';

/** Refuses ids with special characters, so that a file can never be stored outside the folder. */
const pathFor = (id: number | string, extension: string) => {
  if (!/^[\w-]+$/.test(String(id))) throw new AerowyndError('This id cannot name a file');
  return `${getBaseDirectory()}/${id}.${extension}`;
};

export const downloadPathOf = (id: number, contentType?: string | null) => pathFor(id, extensionFor(contentType));

export const removeQuietly = (path: string) => files.remove(path).catch(() => {});

/**
 * Brings a file into the attachment folder and returns its path there. A file from the cache folder is moved, any
 * other file is copied.
 */
export const takeIntoFolder = async (uri: string, unsavedId: string, contentType: string) => {
  const source = plainPath(uri);
  const target = pathFor(unsavedId, /\.(\w{1,10})$/.exec(source)?.[1] ?? extensionFor(contentType));
  await baseDirectoryExists();
  try {
    await (source.startsWith(`${files.cacheFolder}/`) ? files.move : files.copy)(source, target);
  } catch (failure) {
    // Remove an incomplete copy, as after a full disk. But if the source is gone, the target is the only copy, so keep
    // it.
    if (await files.exists(source)) await removeQuietly(target);
    throw failure;
  }
  return target;
};
