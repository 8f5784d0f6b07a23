/** A copy in the cache folder, which the system may empty: take it from there at once. */
export type Picked = { path: string; name: string | null; type: string | null };

/** Both answer null when the user cancels. On iOS no dialog of the app may be open: it would cover the picker. */
export type Pickers = {
  /** One picture of the device's library. */
  pickPhoto(): Promise<Picked | null>;
  /** One file of any type. Fails with `isUnreadable` when it was chosen and could not be copied. */
  pickFile(): Promise<Picked | null>;
};
