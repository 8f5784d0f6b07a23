/** Not built yet: the draft is in the store already. */
export function* doSaveDraftToMissionResultWithoutSync() {}
