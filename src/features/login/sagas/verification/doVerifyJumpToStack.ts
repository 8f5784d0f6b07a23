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

/** Another person has signed in and continues. Deletes the previous user's data and opens the first screen anew. */
export function* doVerifyJumpToStack() {
  const { user } = getHeldSignIn();
  if (!user) {
    // The held sign-in is gone, so the user has to sign in again.
    yield* put(updateUserVerification(true));
    return;
  }
  yield* put(startMissionListLoading());
  try {
    yield* call(lastLoginUserVerify, user);
    yield* call(deleteAuthTokens); // also those of outside services; a late renewal must not restore them
    cookies.clearAll().catch(() => {});
    yield* call(cleanupOnLogout);
    // If the app is closed now, the next start must not find the old user's work with the new user's tokens.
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
