import { call, takeEvery, takeLatest } from 'typed-redux-saga';
import { navigate } from '../../../navigation/service/navigation';
import { worker } from '../../../store/sagas/worker';
import {
  fetchOrvaneRelease,
  fetchOrvaneStatus,
  navToAccountView,
  navToMyProfileView,
  navToSettingsView,
} from '../actions';
import { doFetchOrvaneRelease } from './doFetchOrvaneRelease';
import { doFetchOrvaneStatus } from './doFetchOrvaneStatus';

const open = (screen: 'settings' | 'profile' | 'account') =>
  function* () {
    yield* call(navigate, screen);
  };

export function* settingsRoot() {
  yield* takeEvery(navToSettingsView, open('settings'));
  yield* takeLatest(fetchOrvaneRelease, worker('doFetchOrvaneRelease', doFetchOrvaneRelease));
  yield* takeLatest(fetchOrvaneStatus, worker('doFetchOrvaneStatus', doFetchOrvaneStatus));
  yield* takeLatest(navToMyProfileView, open('profile'));
  yield* takeLatest(navToAccountView, open('account'));
}
