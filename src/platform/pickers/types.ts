/** A copy of the file in the cache folder. Move it at once, because the system may empty that folder. */
export type Picked = { path: string; name: string | null; type: string | null };

/** Both answer null when the user cancels. On iOS no dialog of the app may be open: it would cover the picker. */
export type Pickers = {
  /** Lets the user choose a picture from the device's library. */
  pickPhoto(): Promise<Picked | null>;
  /** Lets the user choose a file of any type. Fails with `isUnreadable` if it could not be copied. */
  pickFile(): Promise<Picked | null>;
};
