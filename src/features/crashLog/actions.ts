import { createAction } from '@reduxjs/toolkit';
import type { CrashReport } from './types';

export const recordCrash = createAction('crashLog/RECORD_CRASH', (crash: CrashReport) => ({ payload: crash }));

export const CrashLogActions = { RECORD_CRASH: recordCrash.type } as const;
