import { createAction } from '@reduxjs/toolkit';
import type { NoticeCriteria } from '@/features/notices/types';
import type { GateQuestions } from '../types';

/** The store now holds the notices that were asked for. */
export const storeNoticeAnswer = createAction<NoticeCriteria>('planMission/store_notice_answer');
/** They are asked anew. */
export const ageAnswers = createAction<GateQuestions>('planMission/age_answers');
export const giveUpQuestions = createAction<GateQuestions>('planMission/give_up_questions');
/** What was answered earlier may no longer hold, so that all is asked anew. */
export const forgetAnswered = createAction('planMission/forget_answered');
