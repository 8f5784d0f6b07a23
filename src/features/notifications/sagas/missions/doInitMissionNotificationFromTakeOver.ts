import { call, select } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { isInTheAir } from '@/features/missions/rules/flights/flightStatus';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { getMissionByIdNotificationsDetails } from '../../selectors';
import { wipeMissionNotifications } from '../wipeMissionNotifications';
import { doPrepareNotificationOnMissionStart } from './doPrepareNotificationOnMissionStart';

export function* doInitMissionNotificationFromTakeOver(action: ReturnType<typeof registerMissionPrimaryDevice>) {
  const { missionId } = action.payload;
  const record = yield* select(getMissionByIdNotificationsDetails, missionId);
  const sorties = (yield* select(getMissionResultById, missionId))?.sorties ?? [];
  // Where others have ended the mission, the queue claims it while the flight from here goes on.
  if (record && sorties.some((flight) => flight.takeOff && isInTheAir(flight))) return;
  if (record) yield* call(doPrepareNotificationOnMissionStart, action);
  else yield* call(wipeMissionNotifications, missionId);
}
