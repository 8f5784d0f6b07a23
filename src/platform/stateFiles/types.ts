/**
 * One text per key, each in a file of its own. A write replaces the old file only when the new one is complete, and
 * the writes of one key run in the order in which they were asked for. A file that was never read is not replaced but
 * set aside.
 */
export type StateFiles = {
  /**
   * Null when there is no file. `parse` throws for a text that it cannot read: the file before it is then tried, and
   * when none can be read, the call fails. So it does, at once, when the device does not hand a file out.
   */
  read<T>(key: string, parse: (text: string) => T): Promise<T | null>;
  write(key: string, text: string): Promise<void>;
  /** With its older versions and those that were set aside. */
  remove(key: string): Promise<void>;
  /** The same, but the newest file stays. */
  removeOlder(key: string): Promise<void>;
  /** For a file that was read but not used, such as one that came too late: the next write sets it aside. */
  keep(key: string): void;
};
