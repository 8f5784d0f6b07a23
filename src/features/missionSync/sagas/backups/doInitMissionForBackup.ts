/** Not built yet: a copy marked for backup stays as it is. */
export function* doInitMissionForBackup() {}
