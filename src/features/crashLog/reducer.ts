import { createReducer } from '@reduxjs/toolkit';
import { loginUserSuccess } from '@/features/login/actions';
import { recordCrash } from './actions';
import { initialCrashLogState, MAX_CRASHES, MAX_STACK_LENGTH } from './types';

const shorten = (text?: string) =>
  text && text.length > MAX_STACK_LENGTH ? `${text.slice(0, MAX_STACK_LENGTH)}…` : text;

/** The crashes are kept after a logout. They are deleted only when another user signs in. */
export const crashLogReducer = createReducer(initialCrashLogState, (on) =>
  on
    .addCase(recordCrash, (state, { payload: crash }) => {
      const newest = state.crashes[0];
      const isRepeated =
        newest?.boundary === crash.boundary && newest.message === crash.message && newest.missionId === crash.missionId;
      if (isRepeated) return;
      const record = { ...crash, stack: shorten(crash.stack), componentStack: shorten(crash.componentStack) };
      state.crashes = [record, ...state.crashes].slice(0, MAX_CRASHES);
    })
    .addCase(loginUserSuccess, (state, { payload: { user } }) => {
      if (!user?.id || user.id === state.userId) return;
      // Crashes that were recorded before any sign-in belong to the first user.
      if (state.userId !== undefined) state.crashes = [];
      state.userId = user.id;
    }),
);
