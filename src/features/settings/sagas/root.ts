import { call, put, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { checkDeviceConnection } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { navigate } from '@/navigation/service/navigation';
import { worker } from '@/store/sagas/worker';
import {
  fetchOrvaneRelease,
  fetchOrvaneReleaseFile,
  fetchOrvaneStatus,
  navToAccountView,
  navToMyProfileView,
  navToSettingsView,
  sendDebugReport,
  updateIsAutoSync,
} from '../actions';
import { doFetchOrvaneRelease } from './doFetchOrvaneRelease';
import { doFetchOrvaneReleaseFile } from './doFetchOrvaneReleaseFile';
import { doFetchOrvaneStatus } from './doFetchOrvaneStatus';
import { doSendDebugReport } from './doSendDebugReport';

const open = (screen: 'settings' | 'profile' | 'account') =>
  function* () {
    yield* call(navigate, screen);
  };

/** Switching auto sync on sends the waiting work as after a reconnection, as going back to the list would not. */
function* announceConnection({ payload }: ReturnType<typeof updateIsAutoSync>) {
  if (payload.value && (yield* select(getNetworkConnected))) yield* put(checkDeviceConnection(true));
}

export function* settingsRoot() {
  yield* takeEvery(navToSettingsView, open('settings'));
  yield* takeEvery(updateIsAutoSync, announceConnection);
  yield* takeLatest(fetchOrvaneRelease, worker({ doFetchOrvaneRelease }));
  yield* takeLatest(fetchOrvaneStatus, worker({ doFetchOrvaneStatus }));
  yield* takeLatest(fetchOrvaneReleaseFile, worker({ doFetchOrvaneReleaseFile }));
  yield* takeLatest(sendDebugReport, worker({ doSendDebugReport }));
  yield* takeLatest(navToMyProfileView, open('profile'));
  yield* takeLatest(navToAccountView, open('account'));
}
