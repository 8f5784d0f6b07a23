import { call, delay, select, take } from 'typed-redux-saga';
import { getResultsInTheAir } from '@/features/missions/selectors/results';
import { getNotificationsState, type RootState } from '@/store/rootState';
import { doUpdateNotificationOnSortieEnd } from './doUpdateNotificationOnSortieEnd';

/** Reminds of a flight that this device no longer times. The landing takes the start out of the record. */
const getForgotten = (state: RootState) =>
  getNotificationsState(state).missionNotifications.find(
    ({ missionId, startTime, triggerId }) =>
      triggerId && startTime && !getResultsInTheAir(state).some(({ id }) => id === missionId),
  );

/** No landing on this device ends the reminders of a flight that others have landed or taken over. */
export function* watchForgottenFlights() {
  while (true) {
    while (!(yield* select(getForgotten))) yield* take('*');
    yield* delay(0); // a landing here, and a mission that moves to another id, take several actions
    const forgotten = yield* select(getForgotten);
    if (forgotten) yield* call(doUpdateNotificationOnSortieEnd, { payload: forgotten });
  }
}
