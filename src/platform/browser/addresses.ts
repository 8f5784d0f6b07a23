/** Addresses come from the server too: one that would run a script or start any other app is refused. */
export const checkAddress = (url: string) => {
  if (!/^(https?|mailto|tel):/i.test(url)) throw new Error(`Cannot open ${url}`);
};
