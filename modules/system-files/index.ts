import { requireOptionalNativeModule } from 'expo';

export type SystemDownload =
  | { status: 'running' }
  | { status: 'done'; uri: string }
  /** `reason` is an HTTP status or a number of Android's download manager; 0 if the user has removed the download. */
  | { status: 'failed'; reason: number };

type SystemFilesModule = {
  startDownload(
    url: string,
    path: string,
    contentType: string,
    title: string,
    headers: Record<string, string>,
  ): Promise<number>;
  getDownload(id: number): Promise<SystemDownload>;
  removeDownload(id: number): Promise<void>;
  /** Opens the file at a "content://" address in an app that the user chooses. */
  open(uri: string, contentType: string): Promise<void>;
  /**
   * `makeFolder`, `writeText` and `remove` take plain paths outside the app's private folders, where the library for
   * files refuses them.
   */
  makeFolder(path: string): Promise<void>;
  writeText(path: string, text: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** The SHA-512 of the file at a plain path, in lower-case hexadecimal digits. */
  sha512(path: string): Promise<string>;
};

/** Null on iOS and in browsers. */
export const SystemFilesModule = requireOptionalNativeModule<SystemFilesModule>('SystemFilesModule');
