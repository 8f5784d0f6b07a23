import { call, select } from 'typed-redux-saga';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, MissionStatus } from '@/features/missions/types';
import { getNotificationsState, type RootState } from '@/store/rootState';
import { wipeAllNotifications } from './wipeAllNotifications';

/** A record has a start from the take-off to the landing, also for an instant mission. */
const getIsAnotherInTheAir = (state: RootState, ownId: MissionId) =>
  getNotificationsState(state).missionNotifications.some(
    ({ missionId, startTime }) =>
      startTime && missionId !== ownId && getMissionResultById(state, missionId)?.status === MissionStatus.FLYING,
  );

/**
 * Clears up where a mission begins, is claimed or has ended. The queue claims and ends missions while the crew flies the next,
 * whose timer and reminders must stay.
 */
export function* wipeMissionNotifications(missionId: MissionId) {
  if (!(yield* select(getIsAnotherInTheAir, missionId))) yield* call(wipeAllNotifications);
}
