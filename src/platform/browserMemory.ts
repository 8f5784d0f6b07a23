/** A small value that the browser keeps across reloads, as a phone would. */
export const remembered = <T>(name: string, initial: T) => {
  const key = `device:${name}`;
  return {
    get: (): T => {
      const text = localStorage.getItem(key);
      return text === null ? initial : JSON.parse(text);
    },
    set: (value: T) => localStorage.setItem(key, JSON.stringify(value)),
  };
};
