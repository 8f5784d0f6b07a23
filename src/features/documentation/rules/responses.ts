import { groupBy, mapValues, omit, pickBy } from 'es-toolkit';
import { entriesOf } from '@/core/general';
import { logException } from '@/core/logging';
import { STEP_SEQUENCE } from '@/features/missionWorkflow/rules/stepSequence';
import type { WorkflowStep } from '@/features/missionWorkflow/types';
import type {
  FormDefinition,
  FormResponse,
  FormResponsesByForm,
  FormResponsesByStep,
  FormValues,
  RelatedEntity,
  RequiredForm,
  RequiringEntity,
} from '../types';
import { controlsOf } from './controls';

type Requiring = RequiringEntity & { name: string | null };

export const initFormResponse = <F extends FormDefinition>(
  form: F,
  values: FormValues | undefined,
  related: RelatedEntity,
  requiring: Requiring,
) => ({
  ...form,
  ...related,
  ...requiring,
  submittedTime: null,
  values: Object.fromEntries(controlsOf(form.sections).map(({ id, prefill }) => [id, values?.[id] ?? prefill ?? ['']])),
});

export const matchesStepAndLocalId = (step: WorkflowStep, localId: string) => (response: FormResponse) =>
  response.step === step && response.localId === localId;

/** Whether both are for the same RPA, or both for none. The ids are compared as text, because some arrive as text. */
export const hasSameRelatedEntity = (a: Partial<RelatedEntity>, b: Partial<RelatedEntity>): boolean =>
  (a.relatedEntityType ?? null) === (b.relatedEntityType ?? null) &&
  String(a.relatedEntityId ?? null) === String(b.relatedEntityId ?? null);

/** The answers from the nearest earlier step. The first step has no earlier one and uses its own. */
const getDefaultValuesByLocalId = (step: WorkflowStep, previous: FormResponse[]): FormValues | undefined => {
  if (previous.length === 0) return undefined;
  const place = STEP_SEQUENCE.findIndex(({ alias }) => alias.includes(step));
  if (place < 0) logException(`Unknown step ${step}`, 'getDefaultValuesByLocalId');
  if (place <= 0) return place === 0 ? previous[0]?.values : undefined;
  return STEP_SEQUENCE.slice(0, place)
    .reverse()
    .flatMap((earlier) => previous.filter((response) => response.step === earlier.step))[0]?.values;
};

/** The answers that can be kept for another version of the form: those to questions that have not changed. */
const carryOver = (response: FormResponse, form: FormDefinition): FormValues => {
  const asked = controlsOf(response.sections);
  const kept = controlsOf(form.sections).filter(({ id, type, label }) =>
    asked.some((old) => old.id === id && old.type === type && old.label === label),
  );
  return pickBy(response.values, (_, id) => kept.some((control) => String(control.id) === id)) as FormValues;
};

/**
 * The response to open, or a new one. It is always for the required version of the form, because no other version
 * counts.
 */
export const findFormResponseOrInit = (
  { entity: form, prefill }: RequiredForm,
  step: WorkflowStep,
  responses: FormResponse[],
  previousResponses: FormResponse[],
  related: RelatedEntity,
  requiring: Requiring,
): FormResponse => {
  const given = responses.filter(matchesStepAndLocalId(step, form.localId));
  const current = given.find(({ formVersionId }) => formVersionId === form.formVersionId);
  if (current?.sections?.length) return current;
  const defaults = given[0]
    ? carryOver(given[0], form)
    : prefill
      ? getDefaultValuesByLocalId(step, previousResponses)
      : undefined;
  return { ...initFormResponse(form, defaults, related, requiring), step, completed: false };
};

const timeOf = ({ submittedTime }: FormResponse) => Date.parse(submittedTime ?? '') || 0;

/** Sorts the latest response first, and those that were never submitted last. */
export const dateOrderBySubmittedTime = (a: FormResponse, b: FormResponse): number => timeOf(b) - timeOf(a);

type Responses = FormResponsesByStep | null | undefined;

const withSteps = (responses: Responses): FormResponse[] =>
  Object.entries(responses ?? {}).flatMap(([step, list]) =>
    entriesOf(list).map((response) => ({ ...response, step: step as WorkflowStep })),
  );

/**
 * Groups the responses by form, the one that counts first. Answers given here since the documentation was requested
 * come before the server's, even if their time is earlier: the clocks differ.
 */
export const combineFormResponses = (
  ofMission: Responses,
  ofServer: Responses,
  ofFlight: Responses,
): FormResponsesByForm => {
  const own = withSteps(ofMission)
    .filter(({ needsSync, isSuperseded }) => needsSync || !isSuperseded || !ofServer)
    .map((response) => omit(response, ['isSuperseded']));
  const server = withSteps(ofServer).sort(dateOrderBySubmittedTime);
  return groupBy([...own, ...withSteps(ofFlight), ...server], ({ formId }) => formId);
};

/** Keeps the responses for the given RPA, or those for none. */
export const filterResponses = (responses: FormResponsesByForm, related: RelatedEntity): FormResponsesByForm =>
  mapValues(responses, (list) => list.filter((response) => hasSameRelatedEntity(response, related)));
