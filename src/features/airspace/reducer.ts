import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialAirspaceState } from './types';

export const airspaceReducer = createReducer(initialAirspaceState, (on) =>
  on.addCase(logoutUser, () => initialAirspaceState).addCase(userChanged, () => initialAirspaceState),
);
