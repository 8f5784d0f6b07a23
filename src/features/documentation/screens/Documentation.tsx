import { useEffect, useReducer, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { appColors } from '@/core/palette';
import { getStepThemeColor } from '@/features/missionDetails/selectors';
import { formResponseKey } from '@/features/missions/rules/missionData';
import { getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { useBackButton } from '@/navigation/service/hooks';
import { getCurrentRoute, goBack } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { Form } from '../components/form/Form';
import { getFormStatus, reduceForm, toFormState } from '../rules/formState';
import { getDocumentationTitle, getFormViewingMode, getShownResponse } from '../selectors';
import {
  checkForEmptyPrefill,
  discardWorkingAnswers,
  getIsAcknowledgementForm,
  getWorkingAnswers,
  keepWorkingAnswers,
  saveForm,
} from '../service/workingAnswers';
import type { FormResponse } from '../types';

const QUESTION = 'Do you want to save your changes?';
const UNCLEAR = 'A number in this form cannot be read. Correct it to save your changes.';
const RESET_NOTE = ' (Acknowledgement will reset on this form until all are acknowledged)';

const getStepColor = (state: RootState) =>
  getDocumentationTitle(state) === 'Pre-submit' ? appColors.missionPlanning.activeIconColor : getStepThemeColor(state);

/**
 * Whether this screen is on top. False when the first of two quick presses has already closed it, or another screen
 * covers it.
 */
const isInFront = () => getCurrentRoute()?.name === 'documentation';

const Header = ({ onBack }: { onBack: () => void }) => (
  <NavigationBar window={useWindow()} header="Documentation" onBack={onBack} />
);

/** A key for the form and its answers. It changes if another device's answer arrives while the form is open. */
const toFormKey = (opened?: FormResponse) => opened && formResponseKey(opened) + JSON.stringify(opened.values);

const OpenForm = ({ opened }: { opened: FormResponse }) => {
  const store = useStore<RootState>();
  const viewingMode = useSelector(getFormViewingMode);
  const isAcknowledgementForm = useSelector(getIsAcknowledgementForm);
  const stepThemeColor = useSelector(getStepColor);
  const subStep = useSelector(getCurrentMissionSubStep);
  const [form, send] = useReducer(reduceForm, opened, () => toFormState(opened, getWorkingAnswers(store.getState())));
  const [unclearCount, countUnclear] = useReducer((count: number, isMore: boolean) => count + (isMore ? 1 : -1), 0);
  const hasUnclear = unclearCount > 0;
  const [repeatingSectionIndex, setRepeatingSectionIndex] = useState<number | null>(null);
  /** Does nothing while a field contains an unclear number, because the number would be lost. */
  const showRepeatingSection = (index: number | null) => {
    if (!hasUnclear) setRepeatingSectionIndex(index);
  };
  const status = getFormStatus(form, isAcknowledgementForm);
  const isFormValid = status.isFormValid && !hasUnclear;

  useEffect(() => checkForEmptyPrefill(store), [store]);

  const kept = useRef(form);
  useEffect(() => {
    if (kept.current === form) return;
    kept.current = form;
    keepWorkingAnswers(store, { values: form.values, acknowledgeResponses: form.acknowledgeResponses });
  }, [store, form]);

  const leave = (finish: () => void) => {
    if (!isInFront()) return;
    // Do not save if another device's answer has replaced this one while the user was being asked.
    if (toFormKey(getShownResponse(store.getState())) === toFormKey(opened)) finish();
    goBack();
  };
  const onDone = () => leave(() => saveForm(store, form, isFormValid));

  const onBack = () => {
    if (repeatingSectionIndex !== null) showRepeatingSection(null);
    else if (viewingMode) onDone();
    else
      void alerts.show('Save Changes', hasUnclear ? UNCLEAR : subStep ? QUESTION + RESET_NOTE : QUESTION, [
        { text: "Don't Save", onPress: () => leave(() => discardWorkingAnswers(store)) },
        { text: 'Cancel', style: 'cancel' },
        ...(hasUnclear ? [] : [{ text: isFormValid ? 'Complete' : 'Save', onPress: onDone }]),
      ]);
  };
  useBackButton(() => {
    if (!isInFront()) return false;
    onBack();
    return true;
  });

  return (
    <>
      <Header onBack={onBack} />
      <Form
        {...{ form, send, status, hasUnclear, viewingMode, isAcknowledgementForm, stepThemeColor }}
        repeatingSectionIndex={repeatingSectionIndex}
        onUnclearChange={countUnclear}
        onShowRepeatingSection={showRepeatingSection}
        onSave={onDone}
      />
    </>
  );
};

/** Shows the form that `showDocumentation` has stored, to fill, to acknowledge or to read. */
export const Documentation = () => {
  const opened = useSelector(getShownResponse);
  return (
    <Container>{opened ? <OpenForm key={toFormKey(opened)} opened={opened} /> : <Header onBack={goBack} />}</Container>
  );
};
