import { put, select } from 'typed-redux-saga';
import { updateMissionNotification } from '../../actions';
import { getMissionByIdNotificationsDetails } from '../../selectors';
import type { FlightAction } from './doUpdateNotificationOnSortieStart';

export function* doUpdateNotificationOnSortieEnd({ payload: { missionId, sortie } }: FlightAction) {
  const record = yield* select(getMissionByIdNotificationsDetails, missionId);
  if (!record) return;
  const { missionName, channelId, triggerId } = record;
  yield* put(updateMissionNotification(missionId, sortie?.number ?? 0, '', missionName, channelId, triggerId, true));
}
