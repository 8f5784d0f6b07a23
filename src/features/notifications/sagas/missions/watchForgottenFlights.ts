import { call, delay, select, take } from 'typed-redux-saga';
import { getResultsInTheAir } from '@/features/missions/selectors/results';
import { getNotificationsState, type RootState } from '@/store/rootState';
import { doUpdateNotificationOnSortieEnd } from './doUpdateNotificationOnSortieEnd';

/** Finds a reminder of a flight that has ended elsewhere. After a landing here, the record has no `startTime`. */
const getForgotten = (state: RootState) =>
  getNotificationsState(state).missionNotifications.find(
    ({ missionId, startTime, triggerId }) =>
      triggerId && startTime && !getResultsInTheAir(state).some(({ id }) => id === missionId),
  );

/** Ends the reminders of a flight that another device has landed or taken over. */
export function* watchForgottenFlights() {
  while (true) {
    while (!(yield* select(getForgotten))) yield* take('*');
    yield* delay(0); // a landing and the move to a server id consist of several actions
    const forgotten = yield* select(getForgotten);
    if (forgotten) yield* call(doUpdateNotificationOnSortieEnd, { payload: forgotten });
  }
}
