import { createReducer } from '@reduxjs/toolkit';
import { logoutUser } from '../../login/actions';
import { initialAttachmentState } from '../types';

export const attachmentReducer = createReducer(initialAttachmentState, (on) =>
  on.addCase(logoutUser, () => initialAttachmentState),
);
