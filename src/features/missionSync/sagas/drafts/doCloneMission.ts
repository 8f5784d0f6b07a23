/** Not built yet: clones are not made. */
export function* doCloneMission() {}
