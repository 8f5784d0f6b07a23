import type { Progress } from '../types';

/** Also without any item. */
export const isComplete = ({ total, progress }: Progress): boolean => total <= progress;
