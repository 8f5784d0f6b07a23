/** Milliseconds that a call to the server may take. */
export const API_REQUEST_TIMEOUT = 60000;
/** Milliseconds for which a loading flag stays when the data comes from the device. */
export const LOADING_DELAY = 500;
