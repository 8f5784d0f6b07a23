/**
 * Turns an address with "file://", whose characters are percent-encoded, into a plain path, and removes a slash at the
 * end.
 */
export const plainPath = (pathOrUri: string): string => {
  const path = pathOrUri.startsWith('file://') ? decodeURIComponent(pathOrUri.slice(7)) : pathOrUri;
  return path.replace(/(.)\/+$/, '$1');
};

const IOS_APP_FOLDER = /^.*\/Containers\/Data\/Application\/[\dA-F-]{36}(?=\/(Documents|Library)(\/|$))/;

/** Corrects a stored path on iOS, where an update of the app can rename the folder in which all its files are. */
export const inTodaysFolder = (path: string, documentsFolder: string): string => {
  const today = IOS_APP_FOLDER.exec(documentsFolder)?.[0];
  return today ? path.replace(IOS_APP_FOLDER, () => today) : path;
};

export const hexadecimal = (bytes: ArrayBuffer): string =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');
