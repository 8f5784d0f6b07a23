/** Milliseconds that a call to the server may take. */
export const API_REQUEST_TIMEOUT = 60000;
/** The most ids that are put into one address. Servers refuse long addresses, some from 2,000 characters on. */
export const IDS_PER_REQUEST = 50;
/**
 * Milliseconds for which a crew that wants to fly waits for an answer: a silent server must not keep it on the ground.
 */
export const PATIENCE = 15_000;
/** Milliseconds for which a loading flag stays when the data comes from the device. */
export const LOADING_DELAY = 500;
