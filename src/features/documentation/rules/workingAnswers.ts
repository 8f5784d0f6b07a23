import { omit } from 'es-toolkit';
import { formResponseKey } from '@/features/missions/rules/missionData';
import type { DocumentationResponse, FormResponse, PrefilledFormIdentity, WorkingAnswers } from '../types';
import { existsAndHasValue } from './controls';

/** A key made of the form, its version, the requiring entity, the step, the RPA and the flight. */
export const toWorkingKey = (response: FormResponse, { flightId }: PrefilledFormIdentity): string =>
  [formResponseKey(response), response.formVersionId, flightId].join('|');

const isSameForm = (a: FormResponse) => (b: FormResponse) => formResponseKey(a) === formResponseKey(b);

/** Updates each response with the newer one to the same form for the same RPA. Never adds a response. */
export const overlayResponses = (held: FormResponse[], newer: FormResponse[]): FormResponse[] =>
  held.map((response) => ({ ...response, ...newer.findLast(isSameForm(response)) }));

/** Adds a form that has just been opened to the record of its step, which may already contain others. */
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

/**
 * Drops the unsaved changes to one form. The answers that it had when it was opened stay, and so do all other forms.
 */
export const withoutChanges = (
  held: DocumentationResponse,
  key: string,
  left: FormResponse,
): DocumentationResponse => ({
  ...held,
  formResponses: held.formResponses.filter((response) => !(isSameForm(left)(response) && isBlank(response))),
  workingAnswers: omit(held.workingAnswers ?? {}, [key]),
});
