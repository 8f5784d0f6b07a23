import { Refusal } from './context';

/** Reads a value that came from outside. Throws a 400 that names the field if it has a wrong type. */
export type Check<T> = (value: unknown, name: string) => T;
type Result<C> = C extends Check<infer T> ? T : never;

const wrong = (name: string, expected: string): Refusal => {
  const message = `"${name || 'body'}" must be ${expected}.`;
  return new Refusal(400, message, {
    code: 'INVALID_TYPE',
    fields: { [name || 'body']: { code: 'Invalid', message } },
  });
};

const typed =
  <T>(is: (value: unknown) => value is T, expected: string): Check<T> =>
  (value, name) => {
    if (is(value)) return value;
    throw wrong(name, expected);
  };

export const text = typed((value) => typeof value === 'string', 'a text');
export const number = typed((value) => typeof value === 'number', 'a number');
export const flag = typed((value) => typeof value === 'boolean', 'true or false');
export const time = typed(
  (value): value is string =>
    typeof value === 'string' && /^\d{4}-\d\d-\d\dT/.test(value) && !Number.isNaN(Date.parse(value)),
  'a time in ISO 8601',
);
export const anyRecord = typed(
  (value): value is { [key: string]: unknown } => typeof value === 'object' && value !== null && !Array.isArray(value),
  'a record',
);
export const anything: Check<unknown> = (value) => value;

const TIME_FIELD = /^(timestamp|(?!missionEstimatedTime).+(Time|Date|At))$/;
/** Times without which the app cannot use a mission or notice. They must not be null. */
const NEEDED_TIMES = ['set.missionDate', 'set.modificationTime', 'startTime'];

const checkTimes = (value: unknown, name: string): void => {
  if (typeof value !== 'object' || value === null) return;
  for (const [field, item] of Object.entries(value)) {
    const path = name ? `${name}.${field}` : field;
    if (TIME_FIELD.test(field) && (item !== null || NEEDED_TIMES.includes(path))) time(item, path);
    else checkTimes(item, path);
  }
};

/** Accepts any fields, as the office may set them. Those that are named like a time must hold one, at any depth. */
export const officeFields: typeof anyRecord = (value, name) => {
  checkTimes(value, name);
  return anyRecord(value, name);
};

export const oneOf = <const T extends string>(...values: T[]): Check<T> =>
  typed((value): value is T => values.some((known) => known === value), `one of ${values.join(', ')}`);

export const nullable =
  <T>(check: Check<T>): Check<T | null> =>
  (value, name) =>
    value === null ? null : check(value, name);

export const listOf =
  <T>(check: Check<T>): Check<T[]> =>
  (value, name) => {
    if (!Array.isArray(value)) throw wrong(name, 'a list');
    return value.map((item, index) => check(item, `${name}[${index}]`));
  };

export const mapOf =
  <T>(check: Check<T>): Check<{ [key: string]: T }> =>
  (value, name) =>
    Object.fromEntries(
      Object.entries(anyRecord(value, name)).map(([key, item]) => [key, check(item, `${name}.${key}`)]),
    );

/** Keeps only the fields in `shape`. A field may be missing or null unless it is among the `required`. */
export const record =
  <S extends { [field: string]: Check<unknown> }, R extends keyof S & string = never>(
    shape: S,
    ...required: R[]
  ): Check<{ [F in R]: Result<S[F]> } & { [F in Exclude<keyof S, R>]?: Result<S[F]> | null }> =>
  (value, name) => {
    const given = anyRecord(value, name);
    const known: { [field: string]: unknown } = {};
    for (const [field, check] of Object.entries(shape)) {
      const item = given[field];
      const needed = required.some((one) => one === field);
      if (item === undefined && !needed) continue;
      known[field] = item === null && !needed ? null : check(item, name ? `${name}.${field}` : field);
    }
    return known as ReturnType<ReturnType<typeof record<S, R>>>;
  };
