import { fireEvent, screen } from '@testing-library/react-native/pure';
import {
  control,
  find,
  layOutAll,
  navigation,
  phone,
  press,
  pressWhenEnabled,
  see,
  startSignedIn,
  until,
} from './walk';

const route = () => navigation().getCurrentRoute()?.name;
const choose = async (role: string, name: string) => fireEvent.press(await find(role, name));

beforeAll(async () => {
  phone.granted.add('android.permission.CAMERA').add('android.permission.WRITE_EXTERNAL_STORAGE');
  await startSignedIn();
  fireEvent.press(screen.getByText('Dam survey'));
  await see('Mission is Ready');
});

test('every step can be left without a hardware button', async () => {
  navigation().navigate('incidentReport');
  await see('Start an Incident Report');
  await press('Start an Incident Report');
  await see('Observation');
  await press('Go back');
  await until('the entry', () => route() === 'incidentReport');
});

test('an incident is reported with a photo, before any flight', async () => {
  await press('Start an Incident Report');
  await choose('checkbox', 'RPA / Payload Lost');
  await press('NEXT');
  await see('What happened?');
  fireEvent.changeText(screen.getByLabelText('What happened?'), 'A gull');

  await press('Take Photos', 'Open camera');
  const camera = () => screen.UNSAFE_root.findAll(({ type, props }) => typeof type === 'string' && props.onCameraReady);
  await until('the camera', () => camera().length > 0);
  camera()[0]?.props.onCameraReady();
  await press('Capture photo');
  await pressWhenEnabled('Use Photo');
  await press('Cancel');
  await see('Photos');
  layOutAll();
  await until('the roll', () => Boolean(screen.queryByRole('image', { name: 'Photo' })));
  await press('Complete', 'NEXT', 'RPA');
  await see('Alpha');
  await choose('radio', 'Alpha');
  await press('Submit an Incident Report');
  await until('the mission', () => route() === 'missionDetail');

  expect(phone.alerts.at(-1)).toMatch('Successfully submitted!');
  const { requests } = await control('GET', 'requests');
  expect(requests.filter(({ path }: { path: string }) => path.includes('incidentReports'))).toMatchObject([
    { status: 200, body: { impacts: 'RPA_PAYLOAD_LOST', report: 'A gull', rpaId: 41, pilotId: null, missionId: 1001 } },
    { status: 200, headers: { 'content-type': 'image/jpeg' } },
  ]);
});
