import { uniqBy } from 'es-toolkit';
import { combineFormResponses } from '@/features/documentation/rules/responses';
import { getServerDocumentation } from '@/features/documentation/selectors';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type { MissionId } from '@/features/missions/types';
import { state } from './phone';

type Answers = FormResponsesByStep | undefined;

/** The answers to a form of one step that count: one for each RPA. */
export const answersIn = (held: Answers, step: string, id: number, ofServer?: Answers) => {
  const all = combineFormResponses(held, ofServer, undefined)[id] ?? [];
  const counting = uniqBy(
    all.filter((response) => response.step === step),
    (response) => response.relatedEntityId,
  );
  return counting.map(({ relatedEntityId, values }) => `${relatedEntityId ?? ''} ${JSON.stringify(values)}`).toSorted();
};

/** The answers that the device has from the server. */
export const getServerAnswers = (id: MissionId | undefined): Answers =>
  getServerDocumentation(state())[id ?? '']?.missionDocumentation?.formResponses;
