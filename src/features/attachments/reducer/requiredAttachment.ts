import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { showRequiredAttachment } from '../actions';
import { initialRequiredAttachmentState } from '../types';

export const requiredAttachmentReducer = createReducer(initialRequiredAttachmentState, (on) =>
  on
    .addCase(showRequiredAttachment, (_, { payload }) => payload)
    .addCase(logoutUser, () => initialRequiredAttachmentState)
    .addCase(userChanged, () => initialRequiredAttachmentState),
);
