import { isEqual } from 'es-toolkit';
import type { GateQuestions, PilotQuestion } from '../../types';

/** Statuses that were fetched for several pilots also answer a question about some of them. */
const coversPilots = (held: PilotQuestion, asked: PilotQuestion) =>
  isEqual({ ...held, personIds: [] }, { ...asked, personIds: [] }) &&
  asked.personIds.every((id) => held.personIds.includes(id));

/** Whether the `held` answers cover every question that is asked. True if nothing is asked. */
export const coversQuestion = (held: GateQuestions, { pilots, ...others }: GateQuestions): boolean =>
  Object.entries(others).every(([kind, asked]) => !asked || isEqual(held[kind as keyof typeof others], asked)) &&
  (!pilots || (held.pilots ? coversPilots(held.pilots, pilots) : false));

/**
 * Whether an answer comes too late to be stored. If the crew changes the plan and then changes it back, the device
 * already holds the right answer. The one for the change in between must not replace it.
 */
export const isLateAnswer = (answer: GateQuestions, { asked, held }: { asked: GateQuestions; held: GateQuestions }) =>
  coversQuestion(held, asked) && !coversQuestion(answer, asked);
