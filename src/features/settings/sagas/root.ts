import { call, takeEvery, takeLatest } from 'typed-redux-saga';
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
} from '../actions';
import { doFetchOrvaneRelease } from './doFetchOrvaneRelease';
import { doFetchOrvaneReleaseFile } from './doFetchOrvaneReleaseFile';
import { doFetchOrvaneStatus } from './doFetchOrvaneStatus';
import { doSendDebugReport } from './doSendDebugReport';

const open = (screen: 'settings' | 'profile' | 'account') =>
  function* () {
    yield* call(navigate, screen);
  };

export function* settingsRoot() {
  yield* takeEvery(navToSettingsView, open('settings'));
  yield* takeLatest(fetchOrvaneRelease, worker('doFetchOrvaneRelease', doFetchOrvaneRelease));
  yield* takeLatest(fetchOrvaneStatus, worker('doFetchOrvaneStatus', doFetchOrvaneStatus));
  yield* takeLatest(fetchOrvaneReleaseFile, worker('doFetchOrvaneReleaseFile', doFetchOrvaneReleaseFile));
  yield* takeLatest(sendDebugReport, worker('doSendDebugReport', doSendDebugReport));
  yield* takeLatest(navToMyProfileView, open('profile'));
  yield* takeLatest(navToAccountView, open('account'));
}
