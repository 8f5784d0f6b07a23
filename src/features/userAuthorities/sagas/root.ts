import { takeLatest } from 'typed-redux-saga';
import { navigate } from '../../../navigation/service/navigation';
import { worker } from '../../../store/sagas/worker';
import { loginUserSuccess } from '../../login/actions';
import { navToUserAuthoritiesView, readUserAuthorities } from '../actions';
import { doFetchUserAuthorities } from './doFetchUserAuthorities';

export function* userAuthoritiesRoot() {
  const fetch = worker('doFetchUserAuthorities', doFetchUserAuthorities);
  yield* takeLatest(navToUserAuthoritiesView, () => navigate('userAuthorities'));
  yield* takeLatest(loginUserSuccess, fetch);
  yield* takeLatest(readUserAuthorities, fetch);
}
