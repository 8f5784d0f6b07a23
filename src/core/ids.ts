import { randomId } from '@/platform/randomId';

/** The id of a record that only this device knows; the server gives numbers. */
export const generateUnsavedId = (): string => randomId();

export const isServerRegisteredId = (id: unknown): id is number => typeof id === 'number';

/** The hash is stored with records, so this function must always give the same result for a text. */
export const stringHashCode = (text: string): number => {
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(31, hash) + text.charCodeAt(i)) | 0;
  return hash;
};
