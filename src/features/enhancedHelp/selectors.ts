import { createSelector } from '@reduxjs/toolkit';
import { ENHANCED_HELP_SCREEN } from '@/core/constants/serverKeys';
import { getEnhancedHelpState, type RootState } from '@/store/rootState';

export const getEnhancedHelpDetails = (state: RootState) => getEnhancedHelpState(state).enhancedHelp;

/** The hints of the plan-mission form. */
export const getEnhancedHelpMissionEdit = createSelector([getEnhancedHelpDetails], (enhancedHelp = []) =>
  enhancedHelp.filter(({ screen }) => screen === ENHANCED_HELP_SCREEN.MISSION_EDIT_V2_DIALOGUE),
);
