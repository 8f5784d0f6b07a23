import { takeLatest } from 'typed-redux-saga';
import {
  finishFlyingInstantMissionNotification,
  flyInstantMissionNotification,
  startInstantMissionNotification,
} from '@/features/instantMission/actions';
import { abortSortie, endSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { startMission, storeMission } from '@/features/missions/actions/run';
import { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { worker } from '@/store/sagas/worker';
import { updateMissionNotification } from '../actions';
import { doClearOutNotifications } from './missions/doClearOutNotifications';
import { doInitMissionNotificationFromTakeOver } from './missions/doInitMissionNotificationFromTakeOver';
import { doPrepareNotificationOnMissionStart } from './missions/doPrepareNotificationOnMissionStart';
import { doUpdateMissionNotification } from './missions/doUpdateMissionNotification';
import { doUpdateNotificationOnSortieEnd } from './missions/doUpdateNotificationOnSortieEnd';
import { doUpdateNotificationOnSortieStart } from './missions/doUpdateNotificationOnSortieStart';

/** Not built yet: the registration for push messages, and the user's notifications from the server. */
export function* notificationsRoot() {
  const prepare = worker('doPrepareNotificationOnMissionStart', doPrepareNotificationOnMissionStart);
  const start = worker('doUpdateNotificationOnSortieStart', doUpdateNotificationOnSortieStart);
  const end = worker('doUpdateNotificationOnSortieEnd', doUpdateNotificationOnSortieEnd);

  yield* takeLatest(startMission, prepare);
  yield* takeLatest(startInstantMissionNotification, prepare);
  yield* takeLatest(startSortie, start);
  yield* takeLatest(flyInstantMissionNotification, start);
  yield* takeLatest(endSortie, end);
  yield* takeLatest(abortSortie, end);
  yield* takeLatest(finishFlyingInstantMissionNotification, end);
  yield* takeLatest(updateMissionNotification, worker('doUpdateMissionNotification', doUpdateMissionNotification));
  yield* takeLatest(storeMission, worker('doClearOutNotifications', doClearOutNotifications));
  yield* takeLatest(
    registerMissionPrimaryDevice,
    worker('doInitMissionNotificationFromTakeOver', doInitMissionNotificationFromTakeOver),
  );
}
