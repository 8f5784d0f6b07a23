import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialInFieldMaintenanceState } from './types';

export const inFieldMaintenanceReducer = createReducer(initialInFieldMaintenanceState, (on) =>
  on.addCase(logoutUser, () => initialInFieldMaintenanceState),
);
