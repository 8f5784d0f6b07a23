import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '@/features/login/actions';
import { updateEnhancedHelpDetails } from './actions';
import { initialEnhancedHelpState } from './types';

export const enhancedHelpReducer = createReducer(initialEnhancedHelpState, (on) =>
  on
    .addCase(updateEnhancedHelpDetails, (state, { payload }) => {
      state.enhancedHelp = payload.enhancedHelp;
    })
    .addCase(logoutUser, () => initialEnhancedHelpState),
);
