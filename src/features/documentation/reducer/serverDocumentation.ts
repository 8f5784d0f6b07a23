import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialServerDocumentationState } from '../types';

export const serverDocumentationReducer = createReducer(initialServerDocumentationState, (on) =>
  on
    .addCase(logoutUser, () => initialServerDocumentationState)
    .addCase(userChanged, () => initialServerDocumentationState),
);
