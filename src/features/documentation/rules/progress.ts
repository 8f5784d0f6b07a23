import type { WorkflowStep } from '@/features/missionWorkflow/types';
import type { FormDefinition, FormResponse, FormSection, FormValues, Progress } from '../types';
import { existsAndHasValue, listQuestions } from './controls';
import { matchesStepAndLocalId } from './responses';

/** True also if there are no items at all. */
export const isComplete = ({ total, progress }: Progress): boolean => total <= progress;

/** Like `isComplete`, but if nothing is required, at least one item is needed. */
export const isCompleteWithOptionalItem = ({ total, progress }: Progress): boolean => Math.max(total, 1) <= progress;

export const addProgress = (a: Progress, b: Progress): Progress => ({
  total: a.total + b.total,
  progress: a.progress + b.progress,
});

export const NO_PROGRESS: Progress = { total: 0, progress: 0 };

/** Counts one item for each flag; it is done if the flag is true. */
export const toProgress = (done: boolean[]): Progress => ({
  total: done.length,
  progress: done.filter(Boolean).length,
});

const countRequired = (sections: FormSection[], values: FormValues): Progress =>
  toProgress(
    listQuestions(sections, values)
      .filter(({ control }) => control.required)
      .map(({ control, entry }) => existsAndHasValue(control.id, entry, values)),
  );

export const isFormResponseCompleted = ({ sections, values }: FormResponse): boolean =>
  isComplete(countRequired(sections, values));

/**
 * Only the newest response to the required version counts, and only if it is submitted. If the crew deletes a required
 * answer again, the form is open again.
 */
export const checkFormProgress = (
  form: FormDefinition,
  responses: FormResponse[] | undefined,
  step: WorkflowStep,
  required: boolean,
): { progress: Progress; completed: boolean } => {
  const newest = responses
    ?.filter(matchesStepAndLocalId(step, form.localId))
    .find(({ formVersionId }) => formVersionId === form.formVersionId);
  if (!newest?.submittedTime) return { progress: { total: required ? 1 : 0, progress: 0 }, completed: false };
  const { total, progress } = countRequired(form.sections, newest.values);
  return { progress: { total: required ? total : 0, progress }, completed: newest.completed };
};
