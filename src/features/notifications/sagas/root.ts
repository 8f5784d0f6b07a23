import { fork, takeLatest } from 'typed-redux-saga';
import { stopNotificationUserNotificationsLoading } from '@/features/asyncState/actions';
import {
  finishFlyingInstantMissionNotification,
  flyInstantMissionNotification,
  startInstantMissionNotification,
} from '@/features/instantMission/actions';
import { abortSortie, endSortie, startSortie } from '@/features/missionDetails/actions/flights';
import { startMission, storeMission } from '@/features/missions/actions/run';
import { registerMissionPrimaryDevice } from '@/features/missions/actions/sync';
import { userWorker } from '@/store/sagas/userWorker';
import { worker } from '@/store/sagas/worker';
import {
  fetchAllUserNotifications,
  fetchUserNotificationsLoadMore,
  initiateFcmTokenRegistration,
  selectMissionFromNotification,
  syncUserNotifications,
  updateMissionNotification,
} from '../actions';
import { doFetchUserNotifications } from './list/doFetchUserNotifications';
import { doFetchUserNotificationsOnLoadMore } from './list/doFetchUserNotificationsOnLoadMore';
import { doSelectMissionFromNotification } from './list/doSelectMissionFromNotification';
import { doSyncUserNotifications } from './list/doSyncUserNotifications';
import { doClearOutNotifications } from './missions/doClearOutNotifications';
import { doInitMissionNotificationFromTakeOver } from './missions/doInitMissionNotificationFromTakeOver';
import { doPrepareNotificationOnMissionStart } from './missions/doPrepareNotificationOnMissionStart';
import { doUpdateMissionNotification } from './missions/doUpdateMissionNotification';
import { doUpdateNotificationOnSortieEnd } from './missions/doUpdateNotificationOnSortieEnd';
import { doUpdateNotificationOnSortieStart } from './missions/doUpdateNotificationOnSortieStart';
import { watchForgottenFlights } from './missions/watchForgottenFlights';
import { doInitFcmTokenRegistration } from './push/doInitFcmTokenRegistration';

export function* notificationsRoot() {
  const prepare = worker(
    { doPrepareNotificationOnMissionStart },
    { context: 'doPrepareNotificationOnMissionStart error' },
  );
  const start = worker({ doUpdateNotificationOnSortieStart }, { context: 'doUpdateNotificationOnSortieStart error' });
  const end = worker({ doUpdateNotificationOnSortieEnd });

  yield* takeLatest(startMission, prepare);
  yield* takeLatest(startInstantMissionNotification, prepare);
  yield* takeLatest(startSortie, start);
  yield* takeLatest(flyInstantMissionNotification, start);
  yield* takeLatest(endSortie, end);
  yield* takeLatest(abortSortie, end);
  yield* takeLatest(finishFlyingInstantMissionNotification, end);
  yield* fork(watchForgottenFlights);
  yield* takeLatest(updateMissionNotification, worker({ doUpdateMissionNotification }));
  yield* takeLatest(storeMission, worker({ doClearOutNotifications }));
  yield* takeLatest(registerMissionPrimaryDevice, worker({ doInitMissionNotificationFromTakeOver }));

  const loading = { done: stopNotificationUserNotificationsLoading() };
  yield* takeLatest(initiateFcmTokenRegistration, userWorker({ doInitFcmTokenRegistration }));
  yield* takeLatest(fetchAllUserNotifications, userWorker({ doFetchUserNotifications }));
  yield* takeLatest(syncUserNotifications, userWorker({ doSyncUserNotifications }));
  yield* takeLatest(fetchUserNotificationsLoadMore, userWorker({ doFetchUserNotificationsOnLoadMore }, loading));
  yield* takeLatest(selectMissionFromNotification, userWorker({ doSelectMissionFromNotification }, loading));
}
