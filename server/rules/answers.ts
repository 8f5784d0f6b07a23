import { isEqual } from 'es-toolkit';
import { forms } from '../demo/forms';
import type { FormResponses, ServerResponse } from '../types';
import type { GivenResponse } from './commands';
import { now } from './time';

const alike = (a: ServerResponse, b: ServerResponse): boolean =>
  a.formId === b.formId &&
  a.requiringEntityType === b.requiringEntityType &&
  a.requiringEntityId === b.requiringEntityId &&
  a.relatedEntityType === b.relatedEntityType &&
  a.relatedEntityId === b.relatedEntityId;

const stored = (given: GivenResponse): ServerResponse => {
  const form = forms.find(({ formId }) => formId === given.formId);
  return {
    formId: given.formId,
    formVersionId: given.formVersionId ?? form?.formVersionId ?? 0,
    requiringEntityType: given.requiringEntityType,
    requiringEntityId: given.requiringEntityId,
    relatedEntityType: given.relatedEntityType ?? null,
    relatedEntityId: given.relatedEntityId ?? null,
    completed: given.completed ?? false,
    values: given.values,
    sections: given.sections?.length ? given.sections : (form?.sections ?? []),
    submittedTime: given.completed ? now() : null,
  };
};

/**
 * Merges new answers with the old ones. There is one for each step, form, requiring entity and RPA. An answer that is
 * sent again unchanged keeps its time.
 */
export const mergeAnswers = (old: FormResponses, given: { [step: string]: GivenResponse[] }): FormResponses => {
  const merged = { ...old };
  for (const [step, list] of Object.entries(given)) {
    if (!list.length) continue;
    const answers = [...(merged[step] ?? [])];
    for (const answer of list.map(stored)) {
      const index = answers.findIndex((one) => alike(one, answer));
      const before = answers[index];
      if (!before) answers.push(answer);
      else if (!isEqual({ ...before, submittedTime: null }, { ...answer, submittedTime: null }))
        answers[index] = answer;
    }
    merged[step] = answers;
  }
  return merged;
};
