import { fireEvent, screen } from '@testing-library/react-native/pure';
import {
  control,
  isEnabled,
  layOutAll,
  phone,
  press,
  pressWhenEnabled,
  see,
  startSignedIn,
  store,
  until,
} from './walk';

beforeAll(async () => {
  await control('POST', 'notices', { subject: 'Harbour regatta', at: [149.1, -35.3] });
  // Use a workflow without forms, as these have tests of their own.
  const settings = { defaultMissionWorkflowId: 21, instantMissionWorkflowId: 21, instantMissionWorkflowValid: true };
  await control('PATCH', 'organisations/12', { settings });
  await startSignedIn();
  store().dispatch(require('@/features/missions/actions/list').switchToInstantMission());
});

test('a mission is named, measured and cleared of its notice', async () => {
  await see('Pilot Status');
  layOutAll();
  await press('Edit name');
  await until('the field', () => Boolean(screen.queryByLabelText('Mission Name')));
  fireEvent.changeText(screen.getByLabelText('Mission Name'), 'Ferry berth');
  fireEvent(screen.getByLabelText('Mission Name'), 'endEditing');
  await see('Ferry berth');

  await press('Radius, 50 m');
  await see('Set Flight Radius');
  fireEvent.changeText(screen.getByLabelText('Custom radius in metres'), '75');
  await until('the entry', () => Boolean(screen.queryByDisplayValue('75')));
  await press('OK');
  await see('75 m');

  await press(/Harbour regatta/, 'Acknowledge');
  await until('the screen to close', () => !screen.queryByText('Notice Details'));
  phone.setAppState('background');
  phone.setAppState('active');
});

test('it is started, flown, corrected and closed', async () => {
  await pressWhenEnabled('Start Mission');
  await see('Prepare Mission');
  await pressWhenEnabled('Start Flying');
  await see('Flight Logs');
  await pressWhenEnabled('Finish Flying');
  await see('Mission Duration');
  await until('the step to be saved', () => isEnabled('Complete Mission'));
  await press('Edit duration', '5', '0', '0', 'Save');
  await see('05');
  await pressWhenEnabled('Complete Mission');
  await see('Mission has been closed. You may start again.');
  await press('Close');
  await see('Mission Name');
});
