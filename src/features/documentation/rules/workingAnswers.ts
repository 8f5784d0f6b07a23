import { omit } from 'es-toolkit';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { DocumentationResponse, FormResponse, PrefilledFormIdentity, WorkingAnswers } from '../types';
import { existsAndHasValue } from './controls';

/** Form, requiring entity, step, RPA, version and flight. */
export const toWorkingKey = (response: FormResponse, { flightId }: PrefilledFormIdentity): string =>
  [formResponseKey(response), response.formVersionId, flightId].join('|');

const isSameForm = (a: FormResponse) => (b: FormResponse) => formResponseKey(a) === formResponseKey(b);

/** Each of `newer` is laid over the response to the same form for the same RPA; nothing is added. */
export const overlayResponses = (held: FormResponse[], newer: FormResponse[]): FormResponse[] =>
  held.map((response) => ({ ...response, ...newer.findLast(isSameForm(response)) }));

/** A form is opened at a step at which others may have been opened before. */
export const withOpened = (held: DocumentationResponse, opened: DocumentationResponse): DocumentationResponse => ({
  ...held,
  ...opened,
  formResponses: [
    ...overlayResponses(held.formResponses, opened.formResponses),
    ...opened.formResponses.filter((response) => !held.formResponses.some(isSameForm(response))),
  ],
});

export const withWorkingAnswers = (
  held: DocumentationResponse,
  key: string,
  answers: WorkingAnswers,
): DocumentationResponse => ({ ...held, workingAnswers: { ...held.workingAnswers, [key]: answers } });

const isBlank = ({ values, completed }: FormResponse) =>
  !completed &&
  Object.entries(values).every(([id, list]) => list.every((_, entry) => !existsAndHasValue(Number(id), entry, values)));

/** One form is left without saving. What it held when it was opened stays, and so does all of the other forms. */
export const withoutChanges = (
  held: DocumentationResponse,
  key: string,
  left: FormResponse,
): DocumentationResponse => ({
  ...held,
  formResponses: held.formResponses.filter((response) => !(isSameForm(left)(response) && isBlank(response))),
  workingAnswers: omit(held.workingAnswers ?? {}, [key]),
});
