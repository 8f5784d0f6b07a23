import { range } from 'es-toolkit';
import type { ControlType, DisplayCondition, FormControl, FormSection, FormValues } from '../types';
import { toBound, toNumber, validateNumberInputProp } from './numbers';

export const UNSUPPORTED_CONTROL_TYPE = [{ type: 'image', isSupported: false }];

const WITHOUT_ANSWER: ControlType[] = ['info', 'warning', 'calculated'];

/** Whether the user can answer the control. */
export const isQuestion = ({ type }: FormControl) => !WITHOUT_ANSWER.includes(type);

export const controlsOf = (sections: FormSection[] | undefined): FormControl[] =>
  (sections ?? []).flatMap(({ controls }) => controls ?? []);

export const existsAndHasValue = (controlId: number, entry: number, values: FormValues | undefined): boolean =>
  (values?.[controlId]?.[entry] ?? '') !== '';

/** The number of repetitions of a repeating section. */
export const findMaxLength = (controls: FormControl[] | undefined, values: FormValues | undefined): number =>
  Math.max(0, ...(controls ?? []).map(({ id }) => values?.[id]?.length ?? 0));

const holds = ({ comparator, values }: DisplayCondition, answer: string): boolean => {
  const number = toNumber(answer) || 0;
  const first = toNumber(values?.[0]);
  const isBetween = first <= number && number <= toNumber(values?.[1]);
  const verdicts = {
    EQUAL: answer === values?.[0],
    NOT_EQUAL: answer !== values?.[0],
    GT: number > first,
    GTE: number >= first,
    LT: number < first,
    LTE: number <= first,
    BETWEEN: isBetween,
    NOT_BETWEEN: !isBetween,
  };
  return verdicts[comparator] === true;
};

/**
 * The index of the answer on which a condition depends. In a section that does not repeat, this is always the first
 * one.
 */
const entryOf = (sections: FormSection[] | undefined, controlId: number, entry: number): number => {
  const section = sections?.find(({ controls }) => controls?.some(({ id }) => id === controlId));
  return section && !section.repeatingGroup ? 0 : entry;
};

/** Decides both whether a control is shown and whether it counts, so that nobody has to answer a hidden question. */
export const isControlVisible = (
  control: FormControl,
  entry: number,
  values: FormValues | undefined,
  sections: FormSection[] | undefined,
): boolean => {
  if (UNSUPPORTED_CONTROL_TYPE.some(({ type }) => type === control.type)) return false;
  const condition = control.displayCondition;
  if (!condition) return true;
  const subjectId = condition.subjectControlId;
  const answer = values?.[subjectId]?.[entryOf(sections, subjectId, entry)];
  return answer ? holds(condition, answer) : false;
};

/** A control in one repetition of its section. */
export type Place = { section: FormSection; control: FormControl; entry: number };

export const listPlaces = (sections: FormSection[] | undefined, values: FormValues | undefined): Place[] =>
  (sections ?? []).flatMap((section) => {
    const entries = range(section.repeatingGroup ? findMaxLength(section.controls, values) : 1);
    return (section.controls ?? []).flatMap((control) => entries.map((entry) => ({ section, control, entry })));
  });

/** The questions that are visible with these answers. */
export const listQuestions = (sections: FormSection[] | undefined, values: FormValues | undefined): Place[] =>
  listPlaces(sections, values).filter(
    ({ control, entry }) => isQuestion(control) && isControlVisible(control, entry, values, sections),
  );

export const boundsOf = ({ config }: FormControl) => ({ min: toBound(config?.min), max: toBound(config?.max) });

/** Whether every number that is given and shown lies within its bounds. */
export const validateNumberInput = (sections: FormSection[], values: FormValues): boolean =>
  listQuestions(sections, values).every(
    ({ control, entry }) =>
      control.type !== 'number' ||
      !existsAndHasValue(control.id, entry, values) ||
      validateNumberInputProp({ ...boundsOf(control), value: values[control.id]?.[entry] }),
  );
