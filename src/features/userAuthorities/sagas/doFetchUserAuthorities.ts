import { call, put, select } from 'typed-redux-saga';
import { fetchUserAuthorities } from '@/api/userAuthorities';
import { getAuthUser } from '@/features/login/selectors';
import { callPlatform } from '@/store/sagas/callPlatform';
import { updateUserAuthorities } from '../actions';
import type { UserAuthority } from '../types';
import { doFetchUserAuthorityAttachment } from './doFetchUserAuthorityAttachment';

export function* doFetchUserAuthorities() {
  const user = yield* select(getAuthUser);
  const listed = yield* callPlatform((headers) => fetchUserAuthorities(headers));
  if ((yield* select(getAuthUser))?.id !== user?.id) return; // the user has changed since the request
  const held = listed.filter((entry): entry is UserAuthority => Boolean(entry?.authorities?.length));
  yield* put(updateUserAuthorities(held));
  yield* call(doFetchUserAuthorityAttachment);
}
