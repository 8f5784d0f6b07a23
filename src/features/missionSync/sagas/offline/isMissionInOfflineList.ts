import { select } from 'typed-redux-saga';
import { getMissionById } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { getOrgOfflineMissionPlanningDetails } from '@/features/offlineMode/selectors';

/** Whether the mission is still among those that its organisation has planned offline. */
export function* isMissionInOfflineList(missionId: MissionId) {
  const mission = yield* select(getMissionById, missionId);
  if (!mission) return false;
  const details = yield* select(getOrgOfflineMissionPlanningDetails, mission.organisationId);
  return details?.offlineMissionCandidates.some((candidate) => candidate.missionId === missionId) ?? false;
}
