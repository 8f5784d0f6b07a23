import { fireEvent, screen } from '@testing-library/react-native/pure';
import { layOutAll, phone, press, see, startSignedIn, store, until } from './walk';

const draft = () => store().getState().PlanMissionReducer.newMissionDetails;
const untilClosed = () => until('the list', () => !screen.queryByText('Plan Mission'));

beforeAll(startSignedIn);

test('a new plan gets its defaults and hints, and Back saves the name that was being typed', async () => {
  await press('Plan a mission');
  await see('OBJECTIVES');
  layOutAll();
  expect(draft()).toMatchObject({ missionWorkflowVersionId: 201, missionTypeId: 1, missionCrew: [{ personId: 7 }] });
  screen.getByRole('button', { name: 'Fly', disabled: true });
  fireEvent.press(screen.getByRole('switch', { name: 'Hints' }));
  await see('Default Actioned');
  await press(/Add Attachment/);
  await see('Attach Files');
  await press(/Add a file from your device/);
  await see('Permit v1.2');
  fireEvent.changeText(screen.getByLabelText('Mission Name'), 'Weir survey');
  await press('Back');
  await untilClosed();
  await see('Weir survey');
});

test('a submitted draft is locked until the slide, and then Back asks', async () => {
  await press(/Quarry permit/);
  await see('Submitted');
  fireEvent(screen.getByRole('button', { name: 'Slide to Edit' }), 'accessibilityTap');
  await see('Mission planning enabled');
  await press('Back');
  await untilClosed();
  expect(phone.alerts).toContain('Mission Planning Not Saved');
});
