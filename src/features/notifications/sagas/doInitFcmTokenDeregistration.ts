/**
 * Not built yet: takes the device's push token off the server. `featureFlags` are those that the personal organisation
 * had before the logout emptied the store.
 */
export function* doInitFcmTokenDeregistration(_featureFlags: readonly string[]) {}
