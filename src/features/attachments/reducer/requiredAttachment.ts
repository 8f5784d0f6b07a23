import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialRequiredAttachmentState } from '../types';

export const requiredAttachmentReducer = createReducer(initialRequiredAttachmentState, (on) =>
  on
    .addCase(logoutUser, () => initialRequiredAttachmentState)
    .addCase(userChanged, () => initialRequiredAttachmentState),
);
