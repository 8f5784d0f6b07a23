/** Not built yet: the notices around the device stay as they were fetched last. */
export function* doHandleFetchNoticesInstantMission() {}
