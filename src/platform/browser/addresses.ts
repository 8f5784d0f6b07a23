/** Refuses an address that would run a script or start any other app, since addresses also come from the server. */
export const checkAddress = (url: string) => {
  if (!/^(https?|mailto|tel):/i.test(url)) throw new Error(`Cannot open ${url}`);
};
