/** A file's path without "file://", whose texts are percent-encoded, and without a slash at its end. */
export const plainPath = (pathOrUri: string): string => {
  const path = pathOrUri.startsWith('file://') ? decodeURIComponent(pathOrUri.slice(7)) : pathOrUri;
  return path.replace(/(.)\/+$/, '$1');
};

const IOS_APP_FOLDER = /^.*\/Containers\/Data\/Application\/[\dA-F-]{36}(?=\/(Documents|Library)(\/|$))/;

/** An update on iOS can give the app's folder another name, and stored paths keep the old one. */
export const inTodaysFolder = (path: string, documentsFolder: string): string => {
  const today = IOS_APP_FOLDER.exec(documentsFolder)?.[0];
  return today ? path.replace(IOS_APP_FOLDER, () => today) : path;
};

export const hexadecimal = (bytes: ArrayBuffer): string =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');
