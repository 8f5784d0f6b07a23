import type { ReactNode } from 'react';

/** Each file of the folder `entries` exports one of these under the name `entry`. */
export type Entry = {
  name: string;
  /** The examples, by a name for what each one shows. */
  states: { [state: string]: ReactNode };
  /** Gives each state a place as large as the window, for frames and overlays. */
  isScreen?: boolean;
};
