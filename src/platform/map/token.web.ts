/** The browser's map needs none. */
export const giveMapToken = async () => {};
