import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialInsuranceState } from './types';

export const insuranceReducer = createReducer(initialInsuranceState, (on) =>
  on.addCase(logoutUser, () => initialInsuranceState),
);
