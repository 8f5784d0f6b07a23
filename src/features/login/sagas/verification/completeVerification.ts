import { call, put } from 'typed-redux-saga';
import { loginUserSuccess } from '../../actions';
import { getHeldSignIn, releaseSignIn } from '../../rules/heldSignIn';
import { registerEnvironmentMonitoring } from '../../service/registerEnvironmentMonitoring';
import type { AuthenticatedUser } from '../../types';
import { storeAuthentications } from '../signIn/storeAuthentications';

/** Stores the held sign-in as that of the current user. */
export function* completeVerification(user: AuthenticatedUser) {
  const { tokens, mixpanel } = getHeldSignIn();
  if (tokens) yield* call(storeAuthentications, tokens);
  releaseSignIn();
  yield* put(loginUserSuccess(user));
  registerEnvironmentMonitoring(user, mixpanel);
}
