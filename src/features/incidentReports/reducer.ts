import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialIncidentReportState } from './types';

export const incidentReportReducer = createReducer(initialIncidentReportState, (on) =>
  on.addCase(logoutUser, () => initialIncidentReportState).addCase(userChanged, () => initialIncidentReportState),
);
