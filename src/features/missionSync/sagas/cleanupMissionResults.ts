import { omit } from 'es-toolkit';
import { put, select } from 'typed-redux-saga';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionResultListWithOfflineCandidate } from '@/features/missions/selectors/results';

export function* cleanupMissionResults() {
  for (const result of yield* select(getMissionResultListWithOfflineCandidate))
    if (!isServerId(result.id)) yield* put(updateMissionResult(omit(result, ['offlineCandidateDetails'])));
}
