export type FileStat = {
  filename: string;
  path: string;
  /** In bytes. */
  size: number;
  type: 'file' | 'directory';
  /** In milliseconds since the epoch. */
  lastModified: number;
};

/**
 * Paths are plain, without "file://" and without a slash at the end; a leading "file://" is accepted, and so is a path
 * from before an update moved the app's folder. Give a stored path to a view or a library through `displayUrl`.
 */
export type Files = {
  documentsFolder: string;
  cacheFolder: string;
  /** Android alone has the next three; elsewhere they are empty. */
  downloadFolder: string;
  /** The app's own folder on the external storage, which the user can see. */
  externalAppFolder: string;
  /** The root of the storage that all apps share. */
  sharedStorageFolder: string;

  exists(path: string): Promise<boolean>;
  /** One that cannot be listed is none. */
  isFolder(path: string): Promise<boolean>;
  /** Also makes the folders above it; does nothing when it exists. */
  makeFolder(path: string): Promise<void>;
  /** The names in a folder. */
  list(folder: string): Promise<string[]>;
  /** The entries of a folder with their facts. Slow where much lies in the folders below it. */
  listStats(folder: string): Promise<FileStat[]>;
  /** In bytes. Fails when there is no such file. */
  size(path: string): Promise<number>;
  readText(path: string): Promise<string>;
  /** Replaces what the file held. */
  writeText(path: string, text: string): Promise<void>;
  /** Makes the file when it is missing. */
  appendText(path: string, text: string): Promise<void>;
  /** Both replace a file at the new path. */
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** A folder goes with all that it holds; nothing happens when there is no such file. */
  remove(path: string): Promise<void>;
  /** SHA-512 in lower-case hexadecimal digits. The file is not read into the script. Fails on iOS. */
  hash(path: string): Promise<string>;
  /** An address from which an image view can load the file. */
  displayUrl(path: string): Promise<string>;
};
