import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../login/actions';
import { initialOrgDetailsState } from './types';

export const orgDetailsReducer = createReducer(initialOrgDetailsState, (on) =>
  on.addCase(logoutUser, () => initialOrgDetailsState),
);
