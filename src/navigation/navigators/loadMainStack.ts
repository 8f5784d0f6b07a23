let loaded: typeof import('./MainStack') | undefined;

/** In a browser all signed-in screens are one file, fetched beside the first screen, before a connection can be lost. */
export const loadMainStack = async () => {
  loaded = await import('./MainStack');
  return loaded;
};

export const getLoadedMainStack = () => loaded;
