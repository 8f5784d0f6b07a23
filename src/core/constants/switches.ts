/**
 * The login screen uses its animated layout.
 * @public It has no other.
 */
export const IS_ANIMATED_LOG_IN = true;
/** The geolocation service adds diagnostics to what it reports. */
export const GPS_DEBUGGER = false;
