import { isEqual } from 'es-toolkit';
import type { GateQuestions, PilotQuestion } from '../../types';

/** Statuses that were fetched for more pilots serve for fewer. */
const coversPilots = (held: PilotQuestion, asked: PilotQuestion) =>
  isEqual({ ...held, personIds: [] }, { ...asked, personIds: [] }) &&
  asked.personIds.every((id) => held.personIds.includes(id));

/** Whether the held questions cover the one that is asked; always where none is. */
export const coversQuestion = (held: GateQuestions, { pilots, ...others }: GateQuestions): boolean =>
  Object.entries(others).every(([kind, asked]) => !asked || isEqual(held[kind as keyof typeof others], asked)) &&
  (!pilots || (held.pilots ? coversPilots(held.pilots, pilots) : false));

/**
 * Whether an answer comes too late: the plan is again what it was before, and the device holds the answer to that. Stored,
 * the late one would take its place.
 */
export const isLateAnswer = (answer: GateQuestions, { asked, held }: { asked: GateQuestions; held: GateQuestions }) =>
  coversQuestion(held, asked) && !coversQuestion(answer, asked);
