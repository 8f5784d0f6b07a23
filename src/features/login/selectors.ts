import { getAuthState, getVerificationState, type RootState } from '@/store/rootState';

export const getAuthUser = (state: RootState) => getAuthState(state).user;
export const getLastLoginUser = (state: RootState) => getAuthState(state).lastLoginUser;
export const getLastRefreshedAppVersion = (state: RootState) => getAuthState(state).lastRefreshedAppVersion;
export const getLoginUserList = (state: RootState) => getAuthState(state).loginUserList;
export const getUserAuthorities = (state: RootState) => getAuthState(state).userAuthorities;
export const getPostLoginFlag = (state: RootState) => getAuthState(state).isPostLogin;
export const getPostLoginFailingFlag = (state: RootState) => getAuthState(state).isPostLoginFailing;
export const getGenericCredentialsLogs = (state: RootState) => getAuthState(state).genericCredentialsLogs;
export const getUpdatingGenericCredentialsStatus = (state: RootState) => getAuthState(state).updatingGenericCredentials;
export const getError = (state: RootState) => getAuthState(state).error;
export const getAuthentications = (state: RootState) => getAuthState(state).authentications;
export const getIfSameUser = (state: RootState) => getAuthState(state).isSameUser;
export const getVerifyIsCancelled = (state: RootState) => getAuthState(state).verifyIsCancelled;
export const getIfOnVerify = (state: RootState) => getAuthState(state).onVerify;
export const getOnNetworkError = (state: RootState) => getAuthState(state).onNetworkError;
export const getLoginFlowActive = (state: RootState) => getAuthState(state).loginFlowActive;

const findRecord = (state: RootState, userId?: number) => getLoginUserList(state).find(({ id }) => id === userId);

export const getCurrentUserLastLoginTime = (state: RootState) =>
  findRecord(state, getAuthUser(state)?.id)?.lastLoginTime;

/** Whether the user has seen the introduction. If nobody is signed in, this is about the last user. */
export const getLoginUserOnboardingDone = (state: RootState): boolean =>
  findRecord(state, (getAuthUser(state) ?? getLastLoginUser(state))?.id)?.onboardingDone === true;

export const getLastNavBeforeVerification = (state: RootState) => getVerificationState(state).lastNavBeforeVerification;
