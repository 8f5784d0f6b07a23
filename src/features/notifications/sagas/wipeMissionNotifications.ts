import { call, select } from 'typed-redux-saga';
import { getResultsInTheAir } from '@/features/missions/selectors/results';
import type { MissionId } from '@/features/missions/types';
import { wipeAllNotifications } from './wipeAllNotifications';

/**
 * Removes old notifications when a mission starts, ends or is taken over. While another mission is in the air, it does
 * nothing: a sync may end one mission while the crew flies the next, whose timer and reminders must stay.
 */
export function* wipeMissionNotifications(missionId: MissionId) {
  const isAnotherInTheAir = (yield* select(getResultsInTheAir)).some(({ id }) => id !== missionId);
  if (!isAnotherInTheAir) yield* call(wipeAllNotifications);
}
