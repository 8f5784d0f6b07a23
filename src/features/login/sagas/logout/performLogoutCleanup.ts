import { all, call, put } from 'typed-redux-saga';
import { genericEventLogging, genericResetAnalyticsData } from '@/core/analytics';
import { logException } from '@/core/logging';
import { deleteAuthTokens, getIdToken, KeycloakLogOutConfig, REDIRECT_URL } from '@/core/tokens';
import { resetLaunchSync } from '@/features/missionSync/rules/launchSync';
import { selectMission } from '@/features/missions/actions/list';
import { doInitFcmTokenDeregistration } from '@/features/notifications/sagas/doInitFcmTokenDeregistration';
import { reset } from '@/navigation/service/navigation';
import { forgetNavigationState, LOGIN_STATE, WAITING_STATE } from '@/navigation/service/savedState';
import { cookies } from '@/platform/cookies';
import { oidc } from '@/platform/oidc';
import { clearAuth, type logoutUser, updateAuthentications } from '../../actions';
import { clearUserSentry } from '../../service/setUserSentry';
import { DEFAULT_AUTHENTICATIONS } from '../../types';
import { getKnownPushFlags } from '../user/rememberPushFlags';
import { cleanupOnLogout } from './cleanupOnLogout';

function* wipeAuthentications() {
  const idToken = yield* call(getIdToken);
  yield* all([put(updateAuthentications(DEFAULT_AUTHENTICATIONS)), call(deleteAuthTokens)]);
  yield* call(oidc.endSession, KeycloakLogOutConfig, { idToken, postLogoutRedirectUrl: REDIRECT_URL });
}

export function* performLogoutCleanup({
  mixpanel,
  tokenDestroyed,
  hasNoAwait,
}: ReturnType<typeof logoutUser>['payload']) {
  resetLaunchSync();
  if (!tokenDestroyed) yield* call(doInitFcmTokenDeregistration, getKnownPushFlags());
  genericResetAnalyticsData(mixpanel);
  clearUserSentry();
  genericEventLogging(mixpanel, 'logout');
  yield* all([call(cleanupOnLogout), put(selectMission(null)), put(clearAuth())]);

  if (!hasNoAwait) reset(WAITING_STATE);
  try {
    yield* call(wipeAuthentications);
  } catch (failure) {
    // Offline, or without an id token, the session at the issuer ends by itself later.
    logException(failure, 'SAGA:wipeAuthentications');
  }
  if (hasNoAwait) return;
  cookies.clearAll().catch(() => {});
  forgetNavigationState();
  reset(LOGIN_STATE);
}
