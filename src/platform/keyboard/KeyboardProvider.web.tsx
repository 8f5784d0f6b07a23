import type { ReactNode } from 'react';

/** Does nothing: a browser moves the focused field into view by itself. */
export const KeyboardProvider = ({ children }: { children: ReactNode }) => children;
