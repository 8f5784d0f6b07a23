import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialInFieldMaintenanceState } from './types';

export const inFieldMaintenanceReducer = createReducer(initialInFieldMaintenanceState, (on) =>
  on
    .addCase(logoutUser, () => initialInFieldMaintenanceState)
    .addCase(userChanged, () => initialInFieldMaintenanceState),
);
