import { browserTable } from '../browserDatabase';
import type { SecureStorage } from './types';

// Not encrypted, because a browser has no keychain. Other websites cannot read it, but anyone who uses the browser
// can.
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
