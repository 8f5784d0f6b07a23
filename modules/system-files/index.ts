import { requireOptionalNativeModule } from 'expo';

export type SystemDownload =
  | { status: 'running' }
  | { status: 'done'; uri: string }
  /** An HTTP status or a number of Android's download manager; 0 when the user took the download away. */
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
  /** Lets the app that the user chooses read what lies at a "content://" address. */
  open(uri: string, contentType: string): Promise<void>;
  /** These three take plain paths outside the app's private folders, where the library of files refuses them. */
  makeFolder(path: string): Promise<void>;
  writeText(path: string, text: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** Of the file at a plain path, in lower-case hexadecimal digits. */
  sha512(path: string): Promise<string>;
};

/** Android alone has it. */
export const SystemFilesModule = requireOptionalNativeModule<SystemFilesModule>('SystemFilesModule');
