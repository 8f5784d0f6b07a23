import { call, put } from 'typed-redux-saga';
import { startMissionListLoading, stopMissionListLoading } from '../../asyncState/actions';
import { updateUserVerification } from '../actions';
import { getHeldSignIn } from '../rules/heldSignIn';
import { cleanupOnLogout } from './cleanupOnLogout';
import { completeVerification } from './completeVerification';
import { jumpToMainStack } from './jumpToMainStack';
import { lastLoginUserVerify } from './lastLoginUserVerify';

/** The other person goes on, from the beginning: what the screens beneath showed belonged to the person before. */
export function* doVerifyJumpToStack() {
  const { user } = getHeldSignIn();
  if (!user) {
    // The app has been started again since, which forgot the sign-in: it is to be verified anew.
    yield* put(updateUserVerification(true));
    return;
  }
  yield* put(startMissionListLoading());
  try {
    yield* call(lastLoginUserVerify, user);
    yield* call(cleanupOnLogout);
    yield* call(completeVerification, user);
    yield* call(jumpToMainStack, user);
  } finally {
    yield* put(stopMissionListLoading());
  }
}
