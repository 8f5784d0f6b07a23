/** Not built yet: missions planned offline stay on the device as candidates. */
export function* doSyncOfflineMissions() {}
