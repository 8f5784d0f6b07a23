import { takeLatest } from 'typed-redux-saga';
import { loginUserSuccess } from '@/features/login/actions';
import { navigate } from '@/navigation/service/navigation';
import { worker } from '@/store/sagas/worker';
import { navToUserAuthoritiesView, readUserAuthorities } from '../actions';
import { doFetchUserAuthorities } from './doFetchUserAuthorities';

export function* userAuthoritiesRoot() {
  const fetch = worker({ doFetchUserAuthorities });
  yield* takeLatest(navToUserAuthoritiesView, () => navigate('userAuthorities'));
  yield* takeLatest(loginUserSuccess, fetch);
  yield* takeLatest(readUserAuthorities, fetch);
}
