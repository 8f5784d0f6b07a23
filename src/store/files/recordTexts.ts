import { isPlainObject } from 'es-toolkit';

const texts = new WeakMap<object, string>();

const keptText = (record: unknown): string | undefined => {
  if (typeof record !== 'object' || record === null) return JSON.stringify(record);
  let text = texts.get(record);
  if (text === undefined) {
    text = JSON.stringify(record);
    texts.set(record, text);
  }
  return text;
};

/**
 * Returns the same text as `JSON.stringify`, but faster if little of the state has changed. Each value that lies
 * `depth` levels down is converted once, and its text is kept as long as it is the same object.
 */
export const toText = (value: unknown, depth: number): string | undefined => {
  if (depth === 0) return keptText(value);
  if (Array.isArray(value)) return `[${value.map((entry) => toText(entry, depth - 1) ?? 'null').join()}]`;
  if (!isPlainObject(value)) return JSON.stringify(value);
  const fields = Object.entries(value).flatMap(([name, field]) => {
    const text = toText(field, depth - 1);
    return text === undefined ? [] : [`${JSON.stringify(name)}:${text}`];
  });
  return `{${fields.join()}}`;
};
