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

// The changes that the documentation screen makes to the store. Each reads the store at that moment, because a form
// may stay open for a long time.

type AppStore = Store<RootState>;

/** The form that is being edited. Undefined if it can only be viewed, or if its mission has been deleted. */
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

/**
 * The unsaved answers to the open form, for example from before a restart of the app. Undefined if somebody else has
 * finished the form since.
 */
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

/** Stores unsaved answers, so that they are still there after a restart of the app. */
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

/** Saves the answers in the mission. */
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

  // Answers that were filled in beforehand do not count until somebody acknowledges them.
  const isUnanswered = !opened.completed && !isFormValid && getIsAcknowledgementForm(state);
  const completed = !isUnanswered && isFormResponseCompleted({ ...opened, values });
  const isSubmitted = completed || isFormValid;
  // The response that was opened may itself still be waiting to be sent.
  const isNew =
    Boolean(opened.needsSync) || needsSync({ values, completed }, { ...opened, values: toFormState(opened).values });
  // Do not save a form that was only looked at: this would undo what others have changed since. But keep answers that
  // the user has acknowledged.
  if (isNew || (!opened.submittedTime && !isEmpty(acknowledgeResponses))) {
    const response: FormResponse = {
      ...opened,
      values,
      completed,
      submittedTime: isSubmitted ? new Date().toISOString() : null,
      seenValues: [opened.values, ...((opened.needsSync && opened.seenValues) || [])],
      needsSync: isSubmitted || isNew,
    };
    // Use the mission's present status. It may have changed since the form was opened.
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
