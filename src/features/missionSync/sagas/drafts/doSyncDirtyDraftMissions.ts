/** Not built yet: drafts stay on the device and dirty. */
export function* doSyncDirtyDraftMissions() {}
