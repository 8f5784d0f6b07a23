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
  /** The next three folders exist on Android only; elsewhere they are empty texts. */
  downloadFolder: string;
  /** The app's own folder on the external storage, which the user can see. */
  externalAppFolder: string;
  /** The root of the storage that all apps share. */
  sharedStorageFolder: string;

  exists(path: string): Promise<boolean>;
  /** False also for a folder that cannot be read. */
  isFolder(path: string): Promise<boolean>;
  /** Also makes the folders above it; does nothing if the folder exists. */
  makeFolder(path: string): Promise<void>;
  /** The names in a folder. */
  list(folder: string): Promise<string[]>;
  /** The entries of a folder with their size and time. Slow if the folders in it hold much. */
  listStats(folder: string): Promise<FileStat[]>;
  /** In bytes. Fails when there is no such file. */
  size(path: string): Promise<number>;
  readText(path: string): Promise<string>;
  /** Replaces what the file held. */
  writeText(path: string, text: string): Promise<void>;
  /** Makes the file if it does not exist. */
  appendText(path: string, text: string): Promise<void>;
  /** `copy` and `move` replace a file that exists at the new path. */
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** Removes a file, or a folder with everything in it. Does nothing if there is none. */
  remove(path: string): Promise<void>;
  /**
   * The file's SHA-512 in lower-case hexadecimal digits, computed without reading the file into the script. Fails on
   * iOS.
   */
  hash(path: string): Promise<string>;
  /** An address from which an image view can load the file. */
  displayUrl(path: string): Promise<string>;
};
