/** A file's path without "file://", whose texts are percent-encoded, and without a slash at its end. */
export const plainPath = (pathOrUri: string): string => {
  const path = pathOrUri.startsWith('file://') ? decodeURIComponent(pathOrUri.slice(7)) : pathOrUri;
  return path.replace(/(.)\/+$/, '$1');
};

export const hexadecimal = (bytes: ArrayBuffer): string =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');
