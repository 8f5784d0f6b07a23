/** An error with the fields by which callers tell it apart. */
export const failure = <T extends object>(message: string, fields: T): Error & T =>
  Object.assign(new Error(message), fields);
