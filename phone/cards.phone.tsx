import { fireEvent, screen } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';
import type { Sortie } from '@/features/missions/types';
import {
  control,
  navigation,
  phoneWith,
  press,
  pressWhenEnabled,
  see,
  startSignedIn,
  store,
  touch,
  until,
} from './walk';

type Notification = { title: string; body: string; android?: object; ios?: object; trigger?: object };
const phone = phoneWith<{
  notifications: Map<string, Notification>;
  scheduledNotifications: Map<string, Notification>;
  notificationCategories: { id: string }[];
  channels: Map<string, object>;
}>();

const selectors = () => require('@/store/selectors') as typeof import('@/store/selectors');
const flights = () =>
  require('@/features/missionDetails/actions/flights') as typeof import('@/features/missionDetails/actions/flights');
const missions = () => require('@/features/missions/actions/run') as typeof import('@/features/missions/actions/run');
const sortie = () => selectors().getCurrentSortie(store().getState()) as Sortie;

const ID = 1003;

beforeAll(async () => {
  await control('PATCH', 'organisations/12', {
    featureFlags: ['maintenance', 'serviceabilitySignoff', 'postFlightDurationEdit'],
  });
  await startSignedIn();
});

test('the cards about a mission, and its conditions to read and to accept', async () => {
  await touch('Crane lift');
  await see('Mission is Ready');
  await touch('Crane lift');
  await press('Show 2 of 8');
  await see('Expected Max Height');
  await press('Show 3 of 8');
  await see('Primary Authority');
  await press('Show 4 of 8');
  await touch('Approval Conditions', 'Expand');
  await see('Max Permitted Height: 300 ft');
  expect(screen.queryByText('Accept')).toBeNull();
  await press('Back');
  await until('the cards', () => !screen.queryByText('Expand'));

  navigation().navigate('approvalConditionsView', { approvalId: 2003 });
  await press('Accept');
  expect(selectors().getApprovalConditionsAccepted(store().getState())).toBe(true);
  await press('Show 6 of 8', 'Back');
});

test('a flight in the air has its timer and its reminder', async () => {
  store().dispatch(missions().startMission(ID, true));
  await see('Slide to Start Pre-Flight');
  store().dispatch(flights().newSortie(ID, 7, 41, null, 'phone'));
  store().dispatch(flights().startSortie(ID, { ...sortie(), startTime: new Date().toISOString() }, []));
  await until('the reminder', () => phone.scheduledNotifications.size > 0);

  const [reminder] = phone.scheduledNotifications.values();
  expect(reminder).toMatchObject({ title: 'Crane lift', trigger: { interval: 20, timeUnit: 'MINUTES' } });
  expect([...phone.notifications.values()]).toMatchObject([{ title: 'Crane lift', body: 'FLYING (Flight #: 1) ' }]);
  if (Platform.OS === 'ios') expect(reminder?.ios).toMatchObject({ categoryId: phone.notificationCategories[0]?.id });
  else
    expect([...phone.notifications.keys(), ...phone.scheduledNotifications.keys()]).toEqual([...phone.channels.keys()]);

  store().dispatch(flights().endSortie(ID, sortie(), new Date().toISOString()));
  await until(
    'silence',
    () => phone.notifications.size + phone.scheduledNotifications.size + phone.channels.size === 0,
  );
});

test('a flight is insured with a photo', async () => {
  const { showInsuranceSetup } = require('@/features/sortie/actions');
  const craft = selectors().getCurrentMissionAllCrafts(store().getState())?.[0];
  store().dispatch(
    showInsuranceSetup({ firstName: 'Ann', lastName: 'Lee' }, craft, ID, 1, sortie().unsavedId, { id: 5 }),
  );
  await see('A Lee');
  await press('Take Photo of RPA');
  const camera = () => screen.UNSAFE_root.findAll(({ type, props }) => typeof type === 'string' && props.onCameraReady);
  await until('the camera', () => camera().length > 0);
  camera()[0]?.props.onCameraReady();
  await pressWhenEnabled('Capture photo');
  await pressWhenEnabled('Use Photo');
  await press('Complete Insurance');
  await until('the photo', () => selectors().getCurrentMissionAllAttachments(store().getState()).length === 1);
  expect(sortie().policyId).toBe(5);
});

test('a flight note is saved, and leads back to the mission', async () => {
  navigation().navigate('flightNotes');
  await touch('Incident / Accident', 'Yes');
  await see('Call 000?');
  await touch('Incident / Accident', 'Interruption', 'Projectiles', 'Other', 'Yes', 'DONE');
  await see('Flight Interruption Noted!');
  await until('the mission', () => navigation().getCurrentRoute()?.name === 'missionDetail');
  expect(sortie()).toMatchObject({ interruptions: ['PROJECTILES', 'OTHER'], notes: '' });
});

test("a flight's duration can be set after it", async () => {
  const { MissionMainStep, MissionSubStep } = require('@/features/missionWorkflow/types');
  store().dispatch(missions().updateNextStep(ID, MissionMainStep.POST_FLIGHT, MissionSubStep.POST_FLIGHT));
  await press('Edit duration', '4', '5', 'Save');
  await until('the duration', () => JSON.stringify(sortie()).includes('uration":45'));
});

test('the RPA is signed off', async () => {
  const { MissionMainStep, MissionSubStep } = require('@/features/missionWorkflow/types');
  store().dispatch(missions().onPostMissionDocumentation(ID));
  store().dispatch(missions().updateNextStep(ID, MissionMainStep.POST_MISSION, MissionSubStep.POST_MISSION));
  await press('About the signoff', 'OK', 'Serviceable');
  await see(/^I certify/);
  await press('Cancel', 'Unserviceable');
  await touch('Hard Landing', 'Add More Information');
  await see('Save');
  fireEvent.changeText(screen.getByPlaceholderText('Add More Information'), 'abc');
  await press('Save', 'Confirm');
  expect(selectors().getCurrentMissionResultsServiceabilitySignoff(store().getState())).toMatchObject([
    { rpaId: 41, serviceability: 'UNSERVICEABLE', reason: 'abc' },
  ]);
});
