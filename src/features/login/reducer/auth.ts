import { createReducer } from '@reduxjs/toolkit';
import { initialAuthState } from '../types';

export const authReducer = createReducer(initialAuthState, () => {});
