import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../actions';
import { initialVerificationState } from '../types';

export const verificationReducer = createReducer(initialVerificationState, (on) =>
  on.addCase(logoutUser, () => initialVerificationState),
);
