import { browserTable } from '../browserDatabase';
import type { SecureStorage } from './types';

// A browser has no keychain. Pages of other origins cannot read this, whoever uses the browser can.
const table = browserTable<string>('secure');

export const secureStorage = {
  get: (key, { service }) =>
    table.get(`${service}/${key}`).then(
      (text) => text ?? null,
      () => null,
    ),
  set: (key, text, { service }) => table.set(`${service}/${key}`, text),
  remove: (key, { service }) => table.remove([`${service}/${key}`]),
} satisfies SecureStorage;
