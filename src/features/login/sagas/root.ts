import { buffers } from 'redux-saga';
import { actionChannel, call, delay, put, race, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { initiatePermission } from '@/features/device/actions';
import { updateOrganisations } from '@/features/missions/actions/list';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { worker } from '@/store/sagas/worker';
import {
  LoginActions,
  loginForAuthentication,
  logoutUser,
  navToInteractionView,
  postPreferencesOnboarding,
  postUserGenericCredentials,
  userAuthenticated,
  verifyLoginFlow,
  verifyLoginForAuthentication,
  verifyLoginJumpToStack,
  verifyStoredTokens,
} from '../actions';
import { logoutUserActions } from './logout/logoutUserActions';
import { authenticatedLoginFlow } from './signIn/authenticatedLoginFlow';
import { doInitPermission } from './signIn/doInitPermission';
import { doLoginForAuthentication } from './signIn/doLoginForAuthentication';
import { doNavToInteractionView } from './signIn/doNavToInteractionView';
import { untilLogout } from './untilLogout';
import { doPostUserGenericCredentials } from './user/doPostUserGenericCredentials';
import { postOrvanePreferencesOnboardingDone } from './user/postOrvanePreferencesOnboardingDone';
import { rememberPushFlags } from './user/rememberPushFlags';
import { doVerifyJumpToStack } from './verification/doVerifyJumpToStack';
import { doVerifyLogin } from './verification/doVerifyLogin';
import { doVerifyStoredTokens } from './verification/doVerifyStoredTokens';
import { verificationLoginFlow } from './verification/verificationLoginFlow';

/** Milliseconds. The whole app waits for the first check of the tokens, and the server may not answer. */
const FIRST_CHECK_LIMIT = 5000;

export function* loginRoot() {
  yield* takeLeading(initiatePermission, worker({ doInitPermission }));
  // If another person signs in before the server has answered the first, only the second one becomes the user.
  yield* takeLatest(userAuthenticated, untilLogout(authenticatedLoginFlow, loginForAuthentication.type));
  yield* takeLatest(verifyLoginFlow, untilLogout(verificationLoginFlow));
  yield* takeLatest(loginForAuthentication, doLoginForAuthentication);
  yield* takeEvery(postPreferencesOnboarding, worker({ postOrvanePreferencesOnboardingDone }));
  yield* takeLeading(logoutUser, logoutUserActions);
  yield* takeEvery([updateOrganisations, verifyStoredTokens], rememberPushFlags);

  const checkTokens = untilLogout(worker({ doVerifyStoredTokens }));
  // A check requested during the first one runs afterwards, as the first may have missed the stored state.
  const checks = yield* actionChannel(verifyStoredTokens, buffers.sliding(1));
  yield* race([call(checkTokens), delay(FIRST_CHECK_LIMIT)]);
  yield* put({ type: LoginActions.AUTH_STARTUP_COMPLETE });
  yield* takeLatest(checks, checkTokens);
  yield* takeLatest(postUserGenericCredentials, withLogoutRace(doPostUserGenericCredentials));
  yield* takeLatest(verifyLoginForAuthentication, untilLogout(doVerifyLogin));
  yield* takeLatest(verifyLoginJumpToStack, untilLogout(worker({ doVerifyJumpToStack })));
}

export function* verificationRoot() {
  yield* takeLatest(navToInteractionView, worker({ doNavToInteractionView }));
}
