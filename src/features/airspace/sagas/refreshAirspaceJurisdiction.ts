import type { MissionId } from '@/features/missions/types';

/** Not built yet: planning opens without the airspace data of the draft. */
export function* refreshAirspaceJurisdiction(_missionId: MissionId) {}
