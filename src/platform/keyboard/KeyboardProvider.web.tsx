import type { ReactNode } from 'react';

/** A browser moves the focused field into view by itself. */
export const KeyboardProvider = ({ children }: { children: ReactNode }) => children;
