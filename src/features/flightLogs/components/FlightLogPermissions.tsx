/** Not built yet: the banner that asks for access to the files in which flight logs are found. */
export const FlightLogPermissions = (_: { onGranted?: () => void }) => null;

/** Not built yet: until logs are collected, no device supports it. */
export const useFlightLogsPermissions = () => ({ isSupported: false, isGranted: false, checkPermission: () => {} });
