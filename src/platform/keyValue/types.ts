/** Small texts that may be lost without harm. */
export type KeyValue = {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
};
