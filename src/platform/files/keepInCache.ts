import { randomId } from '../randomId';
import { browserFiles } from './browserFiles';

/** Makes a file in the cache folder of what the browser hands over, as a phone's camera and pickers do. Gives its path. */
export const keepInCache = async (content: Blob, name: string) => {
  const path = `/cache/${randomId()}-${name}`;
  await browserFiles.writeBytes(path, await content.arrayBuffer());
  return path;
};
