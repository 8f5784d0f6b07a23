import { put, select } from 'typed-redux-saga';
import { updateInstantMissionDetailsError, updateSetupInstantMission } from '@/features/instantMission/actions';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { beforeLastStep } from '../../rules/instantCopies';

/**
 * Tells the user that the running instant mission could not be completed, and takes it back to where it was before.
 */
export function* undoInstantCompletion(keepsPreviousCopy = false) {
  const running = yield* select(getInstantMissionResult);
  if (running?.status !== MissionStatus.COMPLETED) return;
  yield* put(updateInstantMissionDetailsError('Failed to update the mission data on the server'));
  const before = beforeLastStep(running);
  if (!before) return;
  const restored = keepsPreviousCopy ? before : { ...before, previousCopy: null };
  yield* put(updateSetupInstantMission(restored));
}
