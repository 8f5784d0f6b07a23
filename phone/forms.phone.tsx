import { fireEvent, screen } from '@testing-library/react-native/pure';
import { TextInput } from 'react-native';
import type { ReactTestInstance } from 'react-test-renderer';
import { goHome, layOutAll, navigation, press, see, startSignedIn, store, until } from './walk';

const BRIDGE = 1002;

const selectors = () => require('@/store/selectors') as typeof import('@/store/selectors');
const actions = () => require('@/store/actions') as typeof import('@/store/actions');
const progress = () => selectors().getCurrentMissionDocumentationProgress(store().getState());

type Step = 'preDepartureDocumentation' | 'preMissionDocumentation';

const findForm = (step: Step, name: string) =>
  progress()
    ?.[step].documentation.flatMap(({ forms }) => forms)
    .find(({ entity }) => entity.formName === name);

/** Opens a form as its row does, whatever the mission's step is. */
const open = async (key: Step, name: string) => {
  const { findFormResponseOrInit } =
    require('@/features/documentation/rules/responses') as typeof import('@/features/documentation/rules/responses');
  const form = findForm(key, name);
  const documentation = progress()?.[key];
  if (!form || !documentation) throw new Error(`The mission has no form ${name}.`);
  const { step, documentationTitle, onDocumentationCompletedAction: action } = documentation;
  const { requiringEntityType, requiringEntityId } = form;
  const noRpa = { relatedEntityType: null, relatedEntityId: null };
  const requiring = { requiringEntityType, requiringEntityId, name: null };
  const response = findFormResponseOrInit(form, step, [], [], noRpa, requiring);
  store().dispatch(actions().showDocumentation(documentationTitle, [form.entity], [response], action, 0, false, false));
  await see('Documentation');
};

const type = (name: string, text: string) =>
  fireEvent.changeText(
    screen.UNSAFE_getAllByType(TextInput).find(({ props }) => props.accessibilityLabel === name) as ReactTestInstance,
    text,
  );
const isClosed = () => navigation().getCurrentRoute()?.name !== 'documentation';

beforeAll(async () => {
  await startSignedIn();
  store().dispatch(actions().selectMission(BRIDGE));
  await until('the documentation', () => Boolean(findForm('preDepartureDocumentation', 'All controls')));
});

test('a form with every kind of control is filled and saved', async () => {
  await open('preDepartureDocumentation', 'All controls');
  layOutAll();
  type('Vehicle', 'ABC 123');
  type('Charged batteries', '6');
  type('Weight of the camera (g)', '250');
  await press('Description', 'Select a Value', 'Cloudy');
  await see('250');
  fireEvent.press(screen.getByRole('radio', { name: 'Yes' }));
  fireEvent.press(screen.getByRole('checkbox', { name: /total fire ban/ }));
  fireEvent(screen.getByRole('adjustable'), 'accessibilityAction', { nativeEvent: { actionName: 'increment' } });
  await press('Complete');
  await until('the form to close', isClosed);
  expect(findForm('preDepartureDocumentation', 'All controls')?.completed).toBe(true);
});

test('repetitions are added and removed', async () => {
  await open('preMissionDocumentation', 'Crew list');
  fireEvent.press(screen.getByText('Crew member'));
  await press('Add');
  layOutAll();
  await see('1 / 2');
  await press('Delete');
  await see('Do you want to delete this form?');
  await press('Yes');
  await see('1 / 1');
  await press('Back', 'Save and Close');
  await until('the form to close', isClosed);
});

test('the details list the forms to read, and offer to add a file', async () => {
  store().dispatch(actions().showMissionDetails(BRIDGE, 12));
  await see('Tap to Open');
  fireEvent.press(screen.getByText('Tap to Open'));
  await see('Airspace Notices');
  // Shows one card after the other, until it is the one with the documentation.
  for (let card = 2; !screen.queryByText('Pre-Departure Documentation'); card++) {
    fireEvent.press(screen.getByLabelText(new RegExp(`^Show ${card} of`)));
    await until('the next card', () => true);
  }
  fireEvent.press(screen.getByText('All controls'));
  await see('Cloudy');
  await press('Back');
  await until('the form to close', isClosed);
  fireEvent.press(screen.getByText('ADD NEW'));
  await see('Add a file from your device');
  await press('DONE');
  await goHome();
});
