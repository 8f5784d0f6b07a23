import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialInsuranceState } from './types';

export const insuranceReducer = createReducer(initialInsuranceState, (on) =>
  on.addCase(logoutUser, () => initialInsuranceState).addCase(userChanged, () => initialInsuranceState),
);
