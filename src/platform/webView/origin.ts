/** Scheme, host and port of a web page. Any other address has none: those would all be alike, or borrow a page's. */
export const originOf = (address: string): string | null => {
  try {
    const { protocol, origin } = new URL(address);
    return protocol === 'https:' || protocol === 'http:' ? origin : null;
  } catch {
    return null;
  }
};

/** Addresses come from the server too: one that would run a script or show a file of the device is not loaded. */
export const loadable = (address: string) => (originOf(address) ? address : 'about:blank');
