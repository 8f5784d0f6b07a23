/** Makes an error with extra fields, by which callers recognise it. */
export const failure = <T extends object>(message: string, fields: T): Error & T =>
  Object.assign(new Error(message), fields);
