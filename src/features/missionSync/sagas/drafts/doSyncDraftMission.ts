/** Not built yet: a saved draft stays on the device and dirty. */
export function* doSyncDraftMission() {}
