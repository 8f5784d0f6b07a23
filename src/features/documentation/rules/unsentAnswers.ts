import { isEqual, mapValues, mergeWith, omit, pickBy } from 'es-toolkit';
import type { WorkflowRequiredDocumentation } from '@/features/offlineMode/types';
import type {
  FormResponse,
  FormResponsesByStep,
  RequiringEntity,
  ServerDocumentation,
  StepRequirements,
  StepRequirementsByStep,
} from '../types';

/** The key that connects a form's answers with the requirement. It stays the same for every version of the form. */
export const toLocalId = (step: string, { requiringEntityType, requiringEntityId }: RequiringEntity, formId: number) =>
  [step, requiringEntityType, requiringEntityId, formId].join('-');

export const updateForms = (step: string, { forms }: StepRequirements): StepRequirements['forms'] =>
  (forms ?? []).map((form) =>
    form?.entity ? { ...form, entity: { ...form.entity, localId: toLocalId(step, form, form.entity.formId) } } : form,
  );

const prepareSteps = (steps: StepRequirementsByStep): StepRequirementsByStep =>
  mapValues(steps, (requirements, step) => requirements && { ...requirements, forms: updateForms(step, requirements) });

const prepareResponses = (responses: FormResponsesByStep): FormResponsesByStep =>
  mapValues(responses, (list, step) =>
    list?.map((response) => ({ ...response, localId: toLocalId(step, response, response.formId) })),
  );

/**
 * The answers that the server has sent with a flight, marked as already sent. Steps with an empty list are left out.
 */
export const toSentAnswers = (responses: FormResponsesByStep | null | undefined): FormResponsesByStep =>
  setAllNeedsSync(prepareResponses(pickBy(responses ?? {}, (list) => Boolean(list?.length))), false);

type Documentation = ServerDocumentation | WorkflowRequiredDocumentation;

/** Gives every form and answer of a record that has just been received its `localId`. */
export const prepareLocalDocumentation = <D extends Documentation>(
  record: D | null | undefined,
  offline: boolean,
): D | Record<string, never> => {
  if (!record || Object.keys(record).length === 0) return {};
  const prepared: Partial<ServerDocumentation & WorkflowRequiredDocumentation> = { ...record };
  const { missionRequiredDocumentation, missionDocumentation } = prepared;
  if (missionRequiredDocumentation) prepared.missionRequiredDocumentation = prepareSteps(missionRequiredDocumentation);
  const keyed = offline
    ? (['rpaTypeWorkflowVersionMap'] as const)
    : (['missionApprovalRequiredDocumentation', 'rpaModelRequiredDocumentation'] as const);
  for (const field of keyed) {
    const steps: Record<string, StepRequirementsByStep> | undefined = prepared[field];
    if (steps) prepared[field] = mapValues(steps, prepareSteps);
  }
  if (!offline && missionDocumentation?.formResponses)
    prepared.missionDocumentation = {
      ...missionDocumentation,
      formResponses: prepareResponses(missionDocumentation.formResponses),
    };
  return prepared as D;
};

type Answer = Partial<Pick<FormResponse, 'completed' | 'values'>> | null | undefined;
const isEmpty = (answer: Answer) => !answer || Object.keys(answer).length === 0;

/** Whether an answer has to be sent because it differs from the previous one. An empty answer never has to. */
export const needsSync = (response: Answer, previous: Answer): boolean => {
  if (isEmpty(response)) return false;
  if (isEmpty(previous)) return true;
  return response?.completed !== previous?.completed || !isEqual(response?.values, previous?.values);
};

/**
 * Marks an answer as waiting to be sent or as sent. It then counts as newer than the stored documentation. If it is to
 * be sent again, the crew no longer has to choose between it and another device's answer.
 */
export const withNeedsSync = (response: FormResponse, flag: boolean): FormResponse =>
  response.needsSync === flag || response.isSetAside
    ? response
    : { ...omit(response, flag ? ['isSuperseded', 'overtakenBy'] : ['isSuperseded']), needsSync: flag };

export const setAllNeedsSync = <M extends FormResponsesByStep | null | undefined>(responses: M, flag: boolean): M =>
  responses &&
  (mapValues(responses, (list) =>
    Array.isArray(list) ? list.map((response) => withNeedsSync(response, flag)) : list,
  ) as M);

/** Only the answers that the server has not seen. */
export const filterFormResponsesForSync = (responses: FormResponsesByStep | null | undefined): FormResponsesByStep =>
  typeof responses !== 'object' || responses === null || Array.isArray(responses)
    ? {}
    : mapValues(responses, (list) =>
        Array.isArray(list) ? list.filter((response) => response?.needsSync === true) : list,
      );

export const hasUnsentAnswers = (responses: FormResponsesByStep): boolean =>
  Object.values(responses).some((list) => list?.some((response) => response.needsSync));

export const joinAnswers = (first: FormResponsesByStep, others: FormResponsesByStep): FormResponsesByStep =>
  mergeWith({ ...others }, first, (ofOthers, ofFirst) => [...(ofFirst ?? []), ...(ofOthers ?? [])]);

const content = (response: FormResponse) => omit(response, ['isSuperseded']);

/**
 * Whether the server already had the answer when the documentation was requested. `heldThen` contains the answers that
 * were on the device at that time.
 */
const wasSent = (response: FormResponse, heldThen: FormResponse[] | undefined) =>
  !response.needsSync &&
  !response.isSetAside &&
  Boolean(
    response.overtakenBy || heldThen?.some((then) => then === response || isEqual(content(then), content(response))),
  );

/**
 * Marks the answers that the fetched documentation already includes. The others still count, so that an outdated reply
 * never empties a form. `heldThen`: the device's answers when the documentation was requested.
 */
export const markSuperseded = (
  responses: FormResponsesByStep,
  heldThen: FormResponsesByStep = responses,
): FormResponsesByStep =>
  mapValues(responses, (list, step) =>
    list?.map((response) =>
      wasSent(response, heldThen[step]) ? { ...response, isSuperseded: true as const } : content(response),
    ),
  );
