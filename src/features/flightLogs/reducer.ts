import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialFlightLoggingState } from './types';

export const flightLoggingReducer = createReducer(initialFlightLoggingState, (on) =>
  on.addCase(logoutUser, () => initialFlightLoggingState).addCase(userChanged, () => initialFlightLoggingState),
);
