/**
 * One text per key, each in a file of its own. A write replaces the old file only when the new one is complete, and
 * the writes of one key run in the order in which they were asked for. A file that was never read is not replaced but
 * set aside.
 */
export type StateFiles = {
  /**
   * Reads the newest file, or returns null if there is none. If `parse` throws, the file before it is tried; if no
   * file can be parsed, the call fails. It fails at once if the device refuses to open a file.
   */
  read<T>(key: string, parse: (text: string) => T): Promise<T | null>;
  write(key: string, text: string): Promise<void>;
  /** Removes all files of the key, also older versions and those that were set aside. */
  remove(key: string): Promise<void>;
  /** Removes all files of the key except the newest. */
  removeOlder(key: string): Promise<void>;
  /**
   * Makes the next write set the present file aside instead of replacing it. For a file that was read but not used,
   * for example because it came too late.
   */
  keep(key: string): void;
};
