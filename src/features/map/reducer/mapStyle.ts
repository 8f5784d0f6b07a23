import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import { initialMapStyleState } from '../types';

export const mapStyleReducer = createReducer(initialMapStyleState, (on) =>
  on.addCase(logoutUser, () => initialMapStyleState),
);
