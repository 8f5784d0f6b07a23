import { randomId } from '../randomId';
import { browserFiles } from './browserFiles';

/** Writes a picked or taken file to the cache folder, as a phone's pickers and camera do, and returns its path. */
export const keepInCache = async (content: Blob, name: string) => {
  const path = `/cache/${randomId()}-${name}`;
  await browserFiles.writeBytes(path, await content.arrayBuffer());
  return path;
};
