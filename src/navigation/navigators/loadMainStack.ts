let loaded: typeof import('./MainStack') | undefined;

/**
 * Loads the signed-in screens. In a browser they are one file, which is fetched at the start, before the connection
 * can be lost.
 */
export const loadMainStack = async () => {
  loaded = await import('./MainStack');
  return loaded;
};

export const getLoadedMainStack = () => loaded;
