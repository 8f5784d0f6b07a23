import { createReducer } from '@reduxjs/toolkit';
import { initialCrashLogState } from './types';

export const crashLogReducer = createReducer(initialCrashLogState, () => {});
