const STORES = ['state', 'files', 'secure'] as const;

let database: Promise<IDBDatabase> | undefined;

const finished = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

const open = async () => {
  const request = indexedDB.open('orvane', 1);
  request.onupgradeneeded = () => {
    for (const name of STORES) request.result.createObjectStore(name);
  };
  return finished(request);
};

const connected = () => {
  database ??= open().catch((error) => {
    database = undefined;
    throw error;
  });
  return database;
};

/** A table of the browser's database, in which the browser keeps what a phone keeps in files. */
export const browserTable = <T>(name: (typeof STORES)[number]) => {
  const read = async <R>(ask: (store: IDBObjectStore) => IDBRequest<R>): Promise<R> =>
    finished(ask((await connected()).transaction(name).objectStore(name)));

  /** Completes when all changes are on the disk. If one fails, none is made. */
  const change = async (make: (store: IDBObjectStore) => void): Promise<void> => {
    const transaction = (await connected()).transaction(name, 'readwrite');
    make(transaction.objectStore(name));
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
  };

  return {
    get: (key: string) => read<T | undefined>((store) => store.get(key)),
    keys: (range?: IDBKeyRange) => read((store) => store.getAllKeys(range)) as Promise<string[]>,
    set: (key: string, value: T) => change((store) => store.put(value, key)),
    remove: (keys: string[]) =>
      change((store) => {
        for (const key of keys) store.delete(key);
      }),
    rename: async (from: string, to: string) => {
      const value = await read<T>((store) => store.get(from));
      await change((store) => {
        store.put(value, to);
        store.delete(from);
      });
    },
  };
};
