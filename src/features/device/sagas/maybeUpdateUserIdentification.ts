import { call, select } from 'typed-redux-saga';
import { getAuthUser, getPostLoginFlag } from '@/features/login/selectors';
import { setUserSentry } from '@/features/login/service/setUserSentry';

/** Tells the crash reporter who is signed in, as it does not know that after a restart. */
export function* maybeUpdateUserIdentification() {
  if (!(yield* select(getPostLoginFlag))) yield* call(setUserSentry, yield* select(getAuthUser));
}
