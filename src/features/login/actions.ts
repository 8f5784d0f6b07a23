import { createAction } from '@reduxjs/toolkit';
import type { AnalyticsClient } from '@/platform/analytics/types';
import type { AuthenticatedUser, Authentications } from './types';

export const loginForAuthentication = createAction('login_for_authentication', (mixpanel?: AnalyticsClient) => ({
  payload: { mixpanel },
}));
export const userAuthenticated = createAction('user_authenticated', (mixpanel?: AnalyticsClient) => ({
  payload: { mixpanel },
}));
export const loginUserSuccess = createAction('login_user_success', (user: AuthenticatedUser) => ({
  payload: { user },
}));
export const updateLastLoginUser = createAction('update_last_login_user', (user: AuthenticatedUser) => ({
  payload: { user },
}));
export const refreshCurrentUserSuccess = createAction('refresh_current_user_success', (user: AuthenticatedUser) => ({
  payload: { user },
}));
export const setLastRefreshedAppVersion = createAction('set_last_refreshed_app_version', (version: string) => ({
  payload: { version },
}));
export const changePostLoginFailingFlag = createAction(
  'change_post_login_failing_flag',
  (isPostLoginFailing: boolean) => ({ payload: { isPostLoginFailing } }),
);
/** `tokenDestroyed` leaves the push token registered. `hasNoAwait` leaves the user on the current screen. */
export const logoutUser = createAction(
  'logout_user',
  (mixpanel?: AnalyticsClient, tokenDestroyed?: boolean, hasNoAwait?: boolean) => ({
    payload: { mixpanel, tokenDestroyed, hasNoAwait },
  }),
);
export const clearAuth = createAction('clear_auth');
export const writeLoginUser = createAction('write_login_user', (userId: number, onboardingDone: boolean) => ({
  payload: { userId, onboardingDone },
}));
export const postPreferencesOnboarding = createAction('post_preferences_onboarding', () => ({ payload: {} }));
export const clearPostLoginFailingFlag = createAction('clear_post_login_failing_flag', () => ({ payload: {} }));
export const postUserGenericCredentials = createAction(
  'post_user_generic_credentials',
  (identifier: string, credentials: string, integration: string) => ({
    payload: { identifier, credentials, integration },
  }),
);
/** `isSetup` true records a failure message, false a success. */
export const updateUserGenericCredentialsLog = createAction(
  'update_user_generic_credentials_log',
  (integration: string, isSetup: boolean, message?: string) => ({ payload: { integration, isSetup, message } }),
);
export const updatingUserGenericCredentials = createAction(
  'updating_user_generic_credentials',
  (isUpdating: boolean) => ({ payload: { isUpdating } }),
);
export const updateAuthentications = createAction('update_authentications', (authentications: Authentications) => ({
  payload: { authentications },
}));
export const updateUserVerification = createAction('update_user_verification', (isSameUser: boolean) => ({
  payload: { isSameUser },
}));
export const verifyLoginForAuthentication = createAction('verify_login', (mixpanel?: AnalyticsClient) => ({
  payload: { mixpanel },
}));
export const verifyLoginFlow = createAction('verify_login_flow', (mixpanel?: AnalyticsClient) => ({
  payload: { mixpanel },
}));
export const verifyLoginJumpToStack = createAction('verify_jump_to_stack');
export const verifyStoredTokens = createAction('verify_stored_tokens', () => ({ payload: {} }));
export const setVerifyIsCancelled = createAction('verify_is_cancelled', (verifyIsCancelled: boolean) => ({
  payload: { verifyIsCancelled },
}));
export const setOnVerify = createAction('on_verify', (onVerify: boolean) => ({ payload: { onVerify } }));
export const setVerifyFailedOnNetworkError = createAction(
  'verify_failed_on_network_error',
  (onNetworkError: boolean) => ({ payload: { onNetworkError } }),
);
export const setLoginError = createAction('set_login_error', (error: string) => ({ payload: { error } }));
export const setLoginFlowActive = createAction('login_flow_active', (active: boolean) => ({ payload: { active } }));
export const logoutRequested = createAction('logout_requested');
export const logoutFinished = createAction('logout_finished');
/** After a session has ended, another person has signed in and continues: clears the data of the previous user. */
export const userChanged = createAction('user_changed');

export const LoginActions = {
  LOGIN_FOR_AUTHENTICATION: loginForAuthentication.type,
  USER_AUTHENTICATED: userAuthenticated.type,
  LOGIN_USER_SUCCESS: loginUserSuccess.type,
  UPDATE_LAST_LOGIN_USER: updateLastLoginUser.type,
  REFRESH_CURRENT_USER_SUCCESS: refreshCurrentUserSuccess.type,
  SET_LAST_REFRESHED_APP_VERSION: setLastRefreshedAppVersion.type,
  CHANGE_POST_LOGIN_FAILING_FLAG: changePostLoginFailingFlag.type,
  LOGOUT_USER: logoutUser.type,
  CLEAR_AUTH: clearAuth.type,
  WRITE_LOGIN_USER: writeLoginUser.type,
  POST_PREFERENCES_ONBOARDING: postPreferencesOnboarding.type,
  CLEAR_POST_LOGIN_FAILING_FLAG: clearPostLoginFailingFlag.type,
  POST_USER_GENERIC_CREDENTIALS: postUserGenericCredentials.type,
  UPDATE_USER_GENERIC_CREDENTIALS_LOG: updateUserGenericCredentialsLog.type,
  UPDATING_USER_GENERIC_CREDENTIALS: updatingUserGenericCredentials.type,
  UPDATE_AUTHENTICATIONS: updateAuthentications.type,
  UPDATE_USER_VERIFICATION: updateUserVerification.type,
  VERIFY_LOGIN: verifyLoginForAuthentication.type,
  VERIFY_LOGIN_FLOW: verifyLoginFlow.type,
  VERIFY_LOGIN_JUMP_TO_STACK: verifyLoginJumpToStack.type,
  VERIFY_STORED_TOKENS: verifyStoredTokens.type,
  VERIFY_IS_CANCELLED: setVerifyIsCancelled.type,
  ON_VERIFY: setOnVerify.type,
  VERIFY_FAILED_ON_NETWORK_ERROR: setVerifyFailedOnNetworkError.type,
  AUTH_STARTUP_COMPLETE: 'auth_startup_complete',
  SET_LOGIN_ERROR: setLoginError.type,
  LOGIN_FLOW_ACTIVE: setLoginFlowActive.type,
  LOGOUT_REQUESTED: logoutRequested.type,
  LOGOUT_FINISHED: logoutFinished.type,
  USER_CHANGED: userChanged.type,
} as const;

/** Asks the user to sign in again. `isBackground`: the app made the refused request by itself. */
export const navToInteractionView = createAction<{ isBackground?: boolean } | undefined>('nav_to_interaction_view');
export const updateLastNavBeforeVerification = createAction(
  'update_last_nav_before_verification',
  (lastNavBeforeVerification?: string) => ({ payload: { lastNavBeforeVerification } }),
);

export const VerificationActions = {
  NAV_TO_INTERACTION_VIEW: navToInteractionView.type,
  UPDATE_LAST_NAV_BEFORE_VERIFICATION: updateLastNavBeforeVerification.type,
} as const;
