import { call, select } from 'typed-redux-saga';
import type { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { getMissionByIdNotificationsDetails } from '../../selectors';
import { wipeMissionNotifications } from '../wipeMissionNotifications';
import { doPrepareNotificationOnMissionStart } from './doPrepareNotificationOnMissionStart';

export function* doInitMissionNotificationFromTakeOver(action: ReturnType<typeof registerMissionPrimaryDevice>) {
  const record = yield* select(getMissionByIdNotificationsDetails, action.payload.missionId);
  if (record) yield* call(doPrepareNotificationOnMissionStart, action);
  else yield* call(wipeMissionNotifications, action.payload.missionId);
}
