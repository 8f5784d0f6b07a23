import { planningSyncFlags } from '@/core/constants/planningSync';
import { refreshMissionList, refreshMissions } from '@/features/missions/actions/list';

/** The refresh to request when the user comes back from planning. */
export const refreshAfterPlanning = () =>
  planningSyncFlags.scopeSyncToPlanning ? refreshMissionList() : refreshMissions();
