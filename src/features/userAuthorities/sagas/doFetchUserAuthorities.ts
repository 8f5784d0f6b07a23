import { call, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { fetchUserAuthorities } from '@/api/userAuthorities';
import { getAuthUser } from '@/features/login/selectors';
import { callServer } from '@/store/sagas/callServer';
import { updateUserAuthorities } from '../actions';
import type { UserAuthority } from '../types';
import { doFetchUserAuthorityAttachment } from './doFetchUserAuthorityAttachment';

export function* doFetchUserAuthorities() {
  const user = yield* select(getAuthUser);
  const headers = yield* call(getRequestHeaders);
  const listed = yield* callServer(() => fetchUserAuthorities(headers));
  if ((yield* select(getAuthUser))?.id !== user?.id) return; // the reply is about somebody who has left
  const held = listed.filter((entry): entry is UserAuthority => Boolean(entry?.authorities?.length));
  yield* put(updateUserAuthorities(held));
  yield* call(doFetchUserAuthorityAttachment);
}
