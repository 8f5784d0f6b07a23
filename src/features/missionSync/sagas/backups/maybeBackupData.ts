/** Not built yet: copies of the whole state for users who have them switched on. */
export function* maybeBackupData() {}
