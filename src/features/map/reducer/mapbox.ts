import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import { initialMapboxState } from '../types';

export const mapboxReducer = createReducer(initialMapboxState, (on) =>
  on.addCase(logoutUser, () => initialMapboxState),
);
