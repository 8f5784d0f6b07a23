import { call, select } from 'typed-redux-saga';
import { getAuthUser, getPostLoginFlag } from '@/features/login/selectors';
import { setUserSentry } from '@/features/login/service/setUserSentry';

/** After a restart the crash reporter no longer knows who is signed in. */
export function* maybeUpdateUserIdentification() {
  if (!(yield* select(getPostLoginFlag))) yield* call(setUserSentry, yield* select(getAuthUser));
}
