import { range, round, sumBy } from 'es-toolkit';
import type { FormControl, FormResponse, FormSection, FormValues, WorkingAnswers } from '../types';
import {
  controlsOf,
  existsAndHasValue,
  findMaxLength,
  isControlVisible,
  listPlaces,
  listQuestions,
  type Place,
  validateNumberInput,
} from './controls';
import { toNumber } from './numbers';

/** A form that is being filled in. */
export type FormState = Required<Omit<WorkingAnswers, 'typedOver'>> & {
  sections: FormSection[];
  /**
   * By section id: whether the user has acknowledged each repetition. This is not stored, so all are open again when
   * the form is next opened.
   */
  acceptedRepetitions: Record<number, boolean[]>;
};

export type FormEvent =
  | { type: 'answer'; controlId: number; entry: number; value: string }
  | { type: 'acknowledge'; controlId: number }
  | { type: 'addRepetition'; section: FormSection }
  | { type: 'removeRepetition'; section: FormSection; entry: number }
  | { type: 'acceptRepetition'; section: FormSection; entry: number };

const withAnswer = (values: FormValues, controlId: number, entry: number, value: string): FormValues => {
  const list = values[controlId] ?? [];
  const length = Math.max(list.length, entry + 1);
  return { ...values, [controlId]: range(length).map((i) => (i === entry ? value : (list[i] ?? ''))) };
};

const isSum = ({ type, config }: FormControl) => type === 'calculated' && config?.operator === 'sum';

/**
 * A sum in a repeating section adds up the inputs of its own repetition, a sum elsewhere those of all repetitions.
 * Hidden inputs and text that is not a number count as 0.
 */
const calcValue = ({ section, control, entry }: Place, sections: FormSection[], values: FormValues): string => {
  const places = section.repeatingGroup
    ? listPlaces([section], values).filter((place) => place.entry === entry)
    : listPlaces(sections, values);
  const inputs = places.filter(
    (place) =>
      place.control.id !== control.id &&
      control.inputControlIds?.includes(place.control.id) &&
      isControlVisible(place.control, place.entry, values, sections),
  );
  const sum = sumBy(inputs, (place) => toNumber(values[place.control.id]?.[place.entry]) || 0);
  return String(round(sum, 6)); // 0.1 and 0.2 give 0.30000000000000004
};

/** Calculates all sums. One sum may be an input of another, so this is repeated until nothing changes. */
const withSums = (sections: FormSection[], given: FormValues): FormValues => {
  const sums = listPlaces(sections, given).filter(({ control }) => isSum(control));
  let values = given;
  for (const _ of sums) {
    const before = values;
    for (const place of sums) {
      const sum = calcValue(place, sections, values);
      if (sum !== values[place.control.id]?.[place.entry])
        values = withAnswer(values, place.control.id, place.entry, sum);
    }
    if (values === before) break;
  }
  return values;
};

export const toFormState = ({ sections = [], values }: FormResponse, working: WorkingAnswers = {}): FormState => ({
  sections,
  values: withSums(sections, working.values ?? values),
  acknowledgeResponses: working.acknowledgeResponses ?? {},
  acceptedRepetitions: {},
});

/** Whether the user has acknowledged each repetition of the section. */
export const getAcknowledgeStatus = ({ values, acceptedRepetitions }: FormState, section: FormSection): boolean[] =>
  range(findMaxLength(section.controls, values)).map((entry) => Boolean(acceptedRepetitions[section.id]?.[entry]));

const withAcknowledged = (form: FormState, controlIds: number[]): FormState => ({
  ...form,
  acknowledgeResponses: {
    ...form.acknowledgeResponses,
    ...Object.fromEntries(controlIds.map((id) => [id, true as const])),
  },
});

const withValues = (form: FormState, values: FormValues): FormState => ({
  ...form,
  values: withSums(form.sections, values),
});

const withAccepted = (form: FormState, { id }: FormSection, status: boolean[]): FormState => ({
  ...form,
  acceptedRepetitions: { ...form.acceptedRepetitions, [id]: status },
});

/** Changes the answers to all controls of a section in the same way, so that their repetitions stay in step. */
const withLists = (form: FormState, section: FormSection, change: (list: string[]) => string[]) =>
  withValues(form, {
    ...form.values,
    ...Object.fromEntries(controlsOf([section]).map(({ id }) => [id, change(form.values[id] ?? [])])),
  });

export const reduceForm = (form: FormState, event: FormEvent): FormState => {
  if (event.type === 'acknowledge') return withAcknowledged(form, [event.controlId]);
  if (event.type === 'answer') {
    const { controlId, entry, value } = event;
    return withAcknowledged(withValues(form, withAnswer(form.values, controlId, entry, value)), [controlId]);
  }
  const { section } = event;
  const status = getAcknowledgeStatus(form, section);
  if (event.type === 'addRepetition') {
    // A repetition that the user adds does not have to be acknowledged.
    const grown = [...status, true];
    const added = withLists(form, section, (list) => grown.map((_, entry) => list[entry] ?? ''));
    return withAccepted(added, section, grown);
  }
  const isOther = (_: unknown, entry: number) => entry !== event.entry;
  if (event.type === 'removeRepetition') {
    const removed = withLists(form, section, (list) => list.filter(isOther));
    return withAccepted(removed, section, status.filter(isOther));
  }
  return withAccepted(
    form,
    section,
    status.map((isAccepted, entry) => isAccepted || entry === event.entry),
  );
};

export type FormStatus = {
  /** Every required question is answered, and every number within its bounds. */
  isFormValid: boolean;
  /** Every optional question is answered as well. */
  isFormCompleted: boolean;
};

/** In a form that awaits acknowledgement, an answer counts once it is accepted or changed. */
export const getFormStatus = (form: FormState, isAcknowledgementForm: boolean): FormStatus => {
  const { sections, values } = form;
  const isAccepted = ({ section, control, entry }: Place) =>
    section.repeatingGroup ? form.acceptedRepetitions[section.id]?.[entry] : form.acknowledgeResponses[control.id];
  const open = listQuestions(sections, values).filter(
    (place) =>
      !existsAndHasValue(place.control.id, place.entry, values) || (isAcknowledgementForm && !isAccepted(place)),
  );
  const isFormValid = !open.some(({ control }) => control.required) && validateNumberInput(sections, values);
  return { isFormValid, isFormCompleted: isFormValid && open.length === 0 };
};
