import { isEqual } from 'es-toolkit';
import type { GateQuestions, PilotQuestion } from '../../types';

/** Statuses that were fetched for more pilots serve for fewer. */
const coversPilots = (held: PilotQuestion, asked: PilotQuestion) =>
  isEqual({ ...held, personIds: [] }, { ...asked, personIds: [] }) &&
  asked.personIds.every((id) => held.personIds.includes(id));

/** Whether the held questions cover the one that is asked; always where none is. */
export const coversQuestion = (held: GateQuestions, { notices, pilots, documentation }: GateQuestions): boolean =>
  (!notices || isEqual(held.notices, notices)) &&
  (!documentation || isEqual(held.documentation, documentation)) &&
  (!pilots || (held.pilots ? coversPilots(held.pilots, pilots) : false));
