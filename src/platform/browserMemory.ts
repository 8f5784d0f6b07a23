/** A small value that the browser keeps when the page is loaded again, as a phone keeps it over a restart. */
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
