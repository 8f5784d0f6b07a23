import { Refusal } from './context';

export type Query = { [key: string]: string | string[] | undefined };

/** All values of a key that may be repeated. */
export const textsIn = (query: unknown, key: string): string[] => [(query as Query)[key] ?? []].flat();

export const textIn = (query: unknown, key: string): string | undefined => textsIn(query, key)[0];

export const numbersIn = (query: unknown, key: string): number[] =>
  textsIn(query, key).map((text) => {
    const value = Number(text);
    if (text.trim() !== '' && Number.isFinite(value)) return value;
    const message = `"${key}" must be a number.`;
    throw new Refusal(400, message, { code: 'INVALID_TYPE', fields: { [key]: { code: 'Invalid', message } } });
  });

export const numberIn = (query: unknown, key: string): number | undefined => numbersIn(query, key)[0];

/** A number that the query must hold. Throws a 400 if it is missing. */
export const neededNumberIn = (query: unknown, key: string): number => {
  const value = numberIn(query, key);
  if (value !== undefined) return value;
  throw new Refusal(400, `"${key}" is missing.`, { fields: { [key]: { code: 'NotNull' } } });
};

/** Reads an id from an address. Throws a 404 for any other text, because the server's ids are numbers. */
export const idOf = (text: string): number => {
  const id = Number(text);
  if (Number.isSafeInteger(id)) return id;
  throw new Refusal(404, 'There is no such record.');
};
