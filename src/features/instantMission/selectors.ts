import { getCurrentMission } from '@/features/missions/selectors/list';
import { MissionType } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';

/** The server's record of the open mission where that is an instant one. */
export const getInstantMission = (state: RootState) => {
  const mission = getCurrentMission(state);
  return mission?.type === MissionType.INSTANT_MISSION ? mission : undefined;
};
