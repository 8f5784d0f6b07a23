import { put, select } from 'typed-redux-saga';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import type { OfflineMissionCandidate } from '@/features/offlineMode/types';

/** Stores an offline mission's candidate in its working copy. Without one the stored candidate is removed. */
export function* updateMissionResultOfflineCandidateDetails(
  candidate: OfflineMissionCandidate | undefined,
  missionId: MissionId,
) {
  const result = yield* select(getMissionResultById, candidate?.unsavedMissionId ?? missionId);
  if (result && result.offlineCandidateDetails !== candidate)
    yield* put(updateMissionResult({ ...result, offlineCandidateDetails: candidate }));
}
