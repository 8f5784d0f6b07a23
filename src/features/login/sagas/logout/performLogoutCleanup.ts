import { all, call, put } from 'typed-redux-saga';
import { genericEventLogging, genericResetAnalyticsData } from '@/core/analytics';
import { logException } from '@/core/logging';
import { deleteAuthTokens, getIdToken } from '@/core/tokens';
import { resetLaunchSync } from '@/features/missionSync/rules/launchSync';
import { selectMission } from '@/features/missions/actions/list';
import { doInitFcmTokenDeregistration } from '@/features/notifications/sagas/push/doInitFcmTokenDeregistration';
import { reset } from '@/navigation/service/navigation';
import { forgetNavigationState, LOGIN_STATE, WAITING_STATE } from '@/navigation/service/savedState';
import { cookies } from '@/platform/cookies';
import { clearAuth, type logoutUser, updateAuthentications } from '../../actions';
import { endIssuerSession } from '../../service/endIssuerSession';
import { clearUserSentry } from '../../service/setUserSentry';
import { DEFAULT_AUTHENTICATIONS } from '../../types';
import { getKnownPushFlags } from '../user/rememberPushFlags';
import { cleanupOnLogout } from './cleanupOnLogout';

function* wipeAuthentications(heldIdToken?: string) {
  const idToken = yield* call(getIdToken);
  yield* all([put(updateAuthentications(DEFAULT_AUTHENTICATIONS)), call(deleteAuthTokens)]);
  // The sessions end one after the other, as a phone shows only one page at a time. The held one is certainly still valid.
  if (heldIdToken && heldIdToken !== idToken) yield* call(endIssuerSession, heldIdToken);
  yield* call(endIssuerSession, idToken);
}

/** `heldIdToken` belongs to a new sign-in that the logout has interrupted. */
export function* performLogoutCleanup(
  { mixpanel, tokenDestroyed, hasNoAwait }: ReturnType<typeof logoutUser>['payload'],
  heldIdToken?: string,
) {
  resetLaunchSync();
  if (!tokenDestroyed) yield* call(doInitFcmTokenDeregistration, getKnownPushFlags());
  genericResetAnalyticsData(mixpanel);
  clearUserSentry();
  genericEventLogging(mixpanel, 'logout');
  yield* all([call(cleanupOnLogout), put(selectMission(null)), put(clearAuth())]);

  if (!hasNoAwait) reset(WAITING_STATE);
  try {
    yield* call(wipeAuthentications, heldIdToken);
  } catch (failure) {
    const step = hasNoAwait
      ? 'performLogoutCleanup - wipeAuthentications failed (hasNoAwait)'
      : 'doLogoutKeycloak - Logout request error';
    logException(failure, `SAGA:${step}`);
  }
  if (hasNoAwait) return;
  cookies.clearAll().catch(() => {});
  forgetNavigationState();
  reset(LOGIN_STATE);
}
