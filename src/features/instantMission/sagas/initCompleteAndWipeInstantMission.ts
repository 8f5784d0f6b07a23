/** Not built yet: the completed mission stays the running instant mission. */
export function* initCompleteAndWipeInstantMission(_missionId: number) {}
