import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, updateLastNavBeforeVerification, userChanged } from '../actions';
import { initialVerificationState } from '../types';

export const verificationReducer = createReducer(initialVerificationState, (on) =>
  on
    .addCase(updateLastNavBeforeVerification, (_, { payload }) => payload)
    .addCase(logoutUser, () => initialVerificationState)
    .addCase(userChanged, () => initialVerificationState),
);
