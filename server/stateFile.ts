import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Increase it when older files can no longer be read. */
const VERSION = 1;
const DELAY_MS = 300;

/** `uploads` are large and never change, so each has a file of its own that is written once. */
type Uploads<U> = { [name: string]: U };
type Kept<T, U> = { state: T; uploads: Uploads<U> };

const folderOf = (path: string) => `${path}.uploads`;

const writeWhole = async (path: string, content: string) => {
  await writeFile(`${path}.new`, content, { flush: true });
  await rename(`${path}.new`, path);
};

/** Reads the stored state; undefined if there is none. A file that cannot be used is renamed, never overwritten. */
export const readState = async <T, U>(path: string): Promise<Kept<T, U> | undefined> => {
  if (!existsSync(path)) return undefined;
  try {
    const { version, state } = JSON.parse(await readFile(path, 'utf8'));
    if (version === VERSION) {
      const folder = folderOf(path);
      const names = existsSync(folder) ? (await readdir(folder)).filter((name) => !name.endsWith('.new')) : [];
      const read = async (name: string) => [name, JSON.parse(await readFile(join(folder, name), 'utf8'))] as const;
      return { state, uploads: Object.fromEntries(await Promise.all(names.map(read))) };
    }
  } catch (error) {
    if (!(error instanceof SyntaxError)) throw error;
  }
  const aside = `${path}.${Date.now()}`;
  await rename(path, aside);
  if (existsSync(folderOf(path))) await rename(folderOf(path), folderOf(aside));
  console.warn(`The kept state could not be read. It lies in ${aside} now; the demo data begins anew.`);
  return undefined;
};

/** Writes the state a moment after a change. The old file stays until the new one is complete. */
export const stateWriter = <U>(path: string, kept: () => Kept<unknown, U>, uploadsThere: Uploads<U> = {}) => {
  const written = new Map(Object.entries(uploadsThere));
  let timer: NodeJS.Timeout | undefined;
  let writing: Promise<void> = Promise.resolve();

  const write = async () => {
    const { state, uploads } = kept();
    const content = JSON.stringify({ version: VERSION, state });
    const folder = folderOf(path);
    try {
      await mkdir(dirname(path), { recursive: true });
      await mkdir(folder, { recursive: true });
      for (const [name, upload] of Object.entries(uploads)) {
        if (written.get(name) === upload) continue;
        await writeWhole(join(folder, name), JSON.stringify(upload));
        written.set(name, upload);
      }
      await writeWhole(path, content);
      for (const name of await readdir(folder)) {
        if (uploads[name]) continue;
        await rm(join(folder, name));
        written.delete(name);
      }
    } catch (error) {
      console.error(`The state could not be kept in ${path}:`, error);
    }
  };
  const flush = () => {
    clearTimeout(timer);
    timer = undefined;
    writing = writing.then(write);
    return writing;
  };
  return {
    changed: () => {
      timer ??= setTimeout(flush, DELAY_MS);
    },
    flush,
  };
};
