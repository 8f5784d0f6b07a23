/**
 * The scheme, host and port of a web page; null for other addresses, whose origin would be useless or that of some
 * page.
 */
export const originOf = (address: string): string | null => {
  try {
    const { protocol, origin } = new URL(address);
    return protocol === 'https:' || protocol === 'http:' ? origin : null;
  } catch {
    return null;
  }
};

/**
 * Replaces an address that would run a script or show a file of the device, since addresses also come from the server.
 */
export const loadable = (address: string) => (originOf(address) ? address : 'about:blank');
