import type { ReactNode } from 'react';

/** What a file of the folder `entries` exports under the name `entry`. */
export type Entry = {
  name: string;
  /** By what each shows. */
  states: { [state: string]: ReactNode };
  /** Gives each state a place as large as the window, for frames and overlays. */
  isScreen?: boolean;
};
