import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialFlightRecordsAmendmentState } from './types';

export const flightRecordsAmendmentReducer = createReducer(initialFlightRecordsAmendmentState, (on) =>
  on
    .addCase(logoutUser, () => initialFlightRecordsAmendmentState)
    .addCase(userChanged, () => initialFlightRecordsAmendmentState),
);
