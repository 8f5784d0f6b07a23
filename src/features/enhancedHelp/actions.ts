import { createAction } from '@reduxjs/toolkit';
import type { EnhancedHelp } from './types';

export const updateEnhancedHelpDetails = createAction(
  'update_enhanced_help_details',
  (enhancedHelp: EnhancedHelp[]) => ({ payload: { enhancedHelp } }),
);

export const EnhancedHelpActions = { UPDATE_ENHANCED_HELP_DETAILS: updateEnhancedHelpDetails.type } as const;
