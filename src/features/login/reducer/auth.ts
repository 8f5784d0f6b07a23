import { createReducer } from '@reduxjs/toolkit';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { updateUserAuthorities } from '@/features/userAuthorities/actions';
import * as actions from '../actions';
import { type AuthState, initialAuthState } from '../types';

/** Not emptied by a logout, as the list of users who have signed in on this device is kept. */
export const authReducer = createReducer(initialAuthState, (on) =>
  on
    // ---- the user
    .addCase(
      actions.loginUserSuccess,
      ({ loginUserList, lastLoginUser, authentications }, { payload: { user } }): AuthState => ({
        ...initialAuthState,
        loginUserList: loginUserList.map((record) =>
          record.id === user.id ? { ...record, lastLoginTime: nowToTheSecond() } : record,
        ),
        lastLoginUser,
        authentications,
        user,
        isPostLogin: true,
      }),
    )
    .addCase(actions.updateLastLoginUser, (state, { payload }) => {
      state.lastLoginUser = payload.user;
    })
    .addCase(actions.refreshCurrentUserSuccess, (state, { payload }) => {
      state.user = payload.user;
    })
    .addCase(actions.setLastRefreshedAppVersion, (state, { payload }) => {
      state.lastRefreshedAppVersion = payload.version;
    })
    .addCase(actions.clearAuth, (state) => {
      state.user = null;
    })
    .addCase(actions.writeLoginUser, (state, { payload: { userId, onboardingDone } }) => {
      const record = state.loginUserList.find(({ id }) => id === userId);
      if (record) record.onboardingDone = onboardingDone;
      else state.loginUserList.push({ id: userId, onboardingDone, firstLoginTime: nowToTheSecond() });
    })
    .addCase(updateUserAuthorities, (state, { payload }) => {
      state.userAuthorities = payload.userAuthorities;
    })

    // ---- what follows a sign-in
    .addCase(actions.changePostLoginFailingFlag, (state, { payload }) => {
      state.isPostLoginFailing = payload.isPostLoginFailing;
    })
    .addCase(actions.clearPostLoginFailingFlag, (state) => {
      state.isPostLogin = false;
      state.isPostLoginFailing = false;
    })

    // ---- the user's accounts at providers of NOTAMs
    .addCase(actions.updateUserGenericCredentialsLog, (state, { payload: { integration, isSetup, message = '' } }) => {
      state.genericCredentialsLogs = state.genericCredentialsLogs.filter((log) => log.integration !== integration);
      if (isSetup) {
        state.genericCredentialsLogs.push({ integration, message });
        return;
      }
      for (const { notamAccess } of state.user?.activeJurisdictions ?? [])
        if (notamAccess?.integration === integration) notamAccess.credentialsConfigured = true;
    })
    .addCase(actions.updatingUserGenericCredentials, (state, { payload }) => {
      state.updatingGenericCredentials = payload.isUpdating;
    })

    // ---- sign-in and verification
    .addCase(actions.updateAuthentications, (state, { payload }) => {
      state.authentications = payload.authentications;
    })
    .addCase(actions.updateUserVerification, (state, { payload }) => {
      state.isSameUser = payload.isSameUser;
    })
    .addCase(actions.setVerifyIsCancelled, (state, { payload }) => {
      state.verifyIsCancelled = payload.verifyIsCancelled;
    })
    .addCase(actions.setOnVerify, (state, { payload }) => {
      state.onVerify = payload.onVerify;
    })
    .addCase(actions.setVerifyFailedOnNetworkError, (state, { payload }) => {
      state.onNetworkError = payload.onNetworkError;
    })
    .addCase(actions.setLoginError, (state, { payload }) => {
      state.error = payload.error;
    })
    .addCase(actions.loginForAuthentication, (state) => {
      state.error = '';
      state.loginFlowActive = true;
    })
    .addCase(actions.setLoginFlowActive, (state, { payload }) => {
      state.loginFlowActive = payload.active;
    }),
);
