import type { Store } from '@reduxjs/toolkit';
import { isEqual } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { getStandingResult } from '@/features/missions/selectors/results';
import type { RootState } from '@/store/rootState';
import { createPrefilledFormRecord, updateDocumentationResponses } from '../actions';
import { type FormState, toFormState } from '../rules/formState';
import { earlyCheckPrefillFormValues, isAcknowledgementForm } from '../rules/prefilledForms';
import { isFormResponseCompleted } from '../rules/progress';
import { needsSync } from '../rules/unsentAnswers';
import { toWorkingKey, withoutChanges, withWorkingAnswers } from '../rules/workingAnswers';
import {
  getDocumentationCompletedAction,
  getFormPrefill,
  getFormViewingMode,
  getPrefilledFormRecord,
  getShownDocumentationResponse,
  getShownFormIdentity,
  getShownResponse,
} from '../selectors';
import type { DocumentationResponse, FormResponse, WorkingAnswers } from '../types';

// What the documentation screen does to the store. Each reads it at that moment: a form may stay open for long.

type AppStore = Store<RootState>;

/** Nothing while the form is only viewed, or once its mission is deleted. */
const findEditedForm = (state: RootState) => {
  const opened = getShownResponse(state);
  const identity = getShownFormIdentity(state);
  if (!opened || !identity || getFormViewingMode(state)) return undefined;
  return { opened, identity, key: toWorkingKey(opened, identity) };
};

export const getIsAcknowledgementForm = (state: RootState): boolean => {
  const form = getFormPrefill(state) && findEditedForm(state);
  return form ? isAcknowledgementForm(getPrefilledFormRecord(state), form.identity) : false;
};

/** The app may have ended while they were typed. If somebody else has finished the form since, theirs stands. */
export const getWorkingAnswers = (state: RootState): WorkingAnswers | undefined => {
  const form = findEditedForm(state);
  if (!form) return undefined;
  const answers = getShownDocumentationResponse(state)?.workingAnswers?.[form.key];
  const { submittedTime, values } = form.opened;
  return submittedTime && answers?.typedOver && !isEqual(answers.typedOver, values) ? undefined : answers;
};

type Change = (held: DocumentationResponse, key: string, opened: FormResponse) => DocumentationResponse;

const changeStep = ({ getState, dispatch }: AppStore, change: Change) => {
  const form = findEditedForm(getState());
  const held = getShownDocumentationResponse(getState());
  if (form && held)
    dispatch(updateDocumentationResponses(form.identity.missionId, change(held, form.key, form.opened)));
};

/** So that they outlive a restart. */
export const keepWorkingAnswers = (store: AppStore, answers: WorkingAnswers) =>
  changeStep(store, (held, key, { values }) =>
    withWorkingAnswers(held, key, answers.values ? { ...answers, typedOver: values } : answers),
  );

export const discardWorkingAnswers = (store: AppStore) => changeStep(store, withoutChanges);

export const checkForEmptyPrefill = ({ getState, dispatch }: AppStore) => {
  const form = getIsAcknowledgementForm(getState()) && findEditedForm(getState());
  const record = form && earlyCheckPrefillFormValues(form.identity, form.opened);
  if (record) dispatch(createPrefilledFormRecord(record));
};

/** Hands the answers to the mission. */
export const saveForm = (
  store: AppStore,
  { values, acknowledgeResponses }: Pick<FormState, 'values' | 'acknowledgeResponses'>,
  isFormValid: boolean,
) => {
  const state = store.getState();
  const form = findEditedForm(state);
  const action = getDocumentationCompletedAction(state);
  if (!form || !action) return;
  const { opened, identity } = form;
  const { missionId } = identity;

  // What was filled in beforehand is no answer until somebody accepts it.
  const isUnanswered = !opened.completed && !isFormValid && getIsAcknowledgementForm(state);
  const completed = !isUnanswered && isFormResponseCompleted({ ...opened, values });
  const isSubmitted = completed || isFormValid;
  // What was opened may itself still wait to be sent.
  const isNew =
    Boolean(opened.needsSync) || needsSync({ values, completed }, { ...opened, values: toFormState(opened).values });
  // One that was only looked at would undo what others have made of it since. What was accepted is kept as it was then.
  if (isNew || (!opened.submittedTime && !isEmpty(acknowledgeResponses))) {
    const response: FormResponse = {
      ...opened,
      values,
      completed,
      submittedTime: isSubmitted ? new Date().toISOString() : null,
      seenValues: [opened.values, ...((opened.needsSync && opened.seenValues) || [])],
      needsSync: isSubmitted || isNew,
    };
    // The status from the time of opening would undo what has happened to the mission since.
    const result = 'status' in action.payload && getStandingResult(state, missionId);
    const standing = result && { status: result.status, outcome: result.outcome };
    store.dispatch({
      type: action.type,
      payload: { ...action.payload, ...standing, missionId, formResponses: [response], requiredDone: isFormValid },
    });
  }
  if (getFormPrefill(state)) store.dispatch(createPrefilledFormRecord({ ...identity, acknowledged: isFormValid }));
  keepWorkingAnswers(store, { acknowledgeResponses });
};
