import { createAction } from '@reduxjs/toolkit';
import type { NoticeCriteria } from '@/features/notices/types';
import type { GateQuestions } from '../types';

/** Dispatched once the notices for these criteria are in the store. */
export const storeNoticeAnswer = createAction<NoticeCriteria>('planMission/store_notice_answer');
/** Marks answers as old. The server is asked again, and the old answers are used until it replies. */
export const ageAnswers = createAction<GateQuestions>('planMission/age_answers');
export const giveUpQuestions = createAction<GateQuestions>('planMission/give_up_questions');
/** Drops all answers, which may be out of date, so that the server is asked again. */
export const forgetAnswered = createAction('planMission/forget_answered');
