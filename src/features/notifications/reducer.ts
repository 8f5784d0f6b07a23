import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialNotificationsState } from './types';

export const notificationsReducer = createReducer(initialNotificationsState, (on) =>
  on.addCase(logoutUser, () => initialNotificationsState).addCase(userChanged, () => initialNotificationsState),
);
