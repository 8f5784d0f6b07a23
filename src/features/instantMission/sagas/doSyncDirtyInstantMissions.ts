/** Not built yet: instant missions stay on the device and dirty. */
export function* doSyncDirtyInstantMissions() {}
