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
  // Keep the notification of a flight that this device still has in the air. If others have ended its mission, a sync
  // registers the device again during the flight.
  if (record && sorties.some((flight) => flight.takeOff && isInTheAir(flight))) return;
  if (record) yield* call(doPrepareNotificationOnMissionStart, action);
  else yield* call(wipeMissionNotifications, missionId);
}
