import { call, put } from 'typed-redux-saga';
import { app } from '@/core/app';
import { deleteAuthTokens } from '@/core/tokens';
import { startMissionListLoading, stopMissionListLoading } from '@/features/asyncState/actions';
import { cookies } from '@/platform/cookies';
import { clearAuth, setVerifyIsCancelled, updateUserVerification } from '../../actions';
import { getHeldSignIn } from '../../rules/heldSignIn';
import { cleanupOnLogout } from '../logout/cleanupOnLogout';
import { jumpToMainStack } from '../signIn/jumpToMainStack';
import { lastLoginUserVerify } from '../signIn/lastLoginUserVerify';
import { completeVerification } from './completeVerification';

/** The other person goes on, from the beginning: what the screens beneath showed belonged to the person before. */
export function* doVerifyJumpToStack() {
  const { user } = getHeldSignIn();
  if (!user) {
    // Nothing is held any more: it is to be verified anew.
    yield* put(updateUserVerification(true));
    return;
  }
  yield* put(startMissionListLoading());
  try {
    yield* call(lastLoginUserVerify, user);
    yield* call(deleteAuthTokens); // with those of outside services, and so that no late renewal brings them back
    cookies.clearAll().catch(() => {});
    yield* call(cleanupOnLogout);
    // Were the app ended now, the next start must not find the one person's work beside the other's tokens.
    yield* put(clearAuth());
    yield* call(app.flush);
    yield* call(completeVerification, user);
    yield* call(jumpToMainStack, user);
  } catch (failure) {
    yield* put(updateUserVerification(true));
    yield* put(setVerifyIsCancelled(true)); // the screen lets the user try again
    throw failure;
  } finally {
    yield* put(stopMissionListLoading());
  }
}
