import { createReducer } from '@reduxjs/toolkit';
import { logoutUser, userChanged } from '@/features/login/actions';
import { initialDocumentationState } from '../types';

export const documentationReducer = createReducer(initialDocumentationState, (on) =>
  on.addCase(logoutUser, () => initialDocumentationState).addCase(userChanged, () => initialDocumentationState),
);
