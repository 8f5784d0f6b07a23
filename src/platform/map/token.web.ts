/** Does nothing: the browser's map needs no token. */
export const giveMapToken = async () => {};
