import { call, select } from 'typed-redux-saga';
import { getResultsInTheAir } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { wipeAllNotifications } from './wipeAllNotifications';

/**
 * Clears up where a mission begins, is claimed or has ended. The queue claims and ends missions while the crew flies the next,
 * whose timer and reminders must stay.
 */
export function* wipeMissionNotifications(missionId: MissionId) {
  const isAnotherInTheAir = (yield* select(getResultsInTheAir)).some(({ id }) => id !== missionId);
  if (!isAnotherInTheAir) yield* call(wipeAllNotifications);
}
