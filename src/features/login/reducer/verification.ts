import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, updateLastNavBeforeVerification } from '../actions';
import { initialVerificationState } from '../types';

export const verificationReducer = createReducer(initialVerificationState, (on) =>
  on
    .addCase(updateLastNavBeforeVerification, (_, { payload }) => payload)
    .addCase(logoutUser, () => initialVerificationState),
);
