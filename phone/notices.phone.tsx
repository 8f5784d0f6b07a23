import { fireEvent, screen } from '@testing-library/react-native/pure';
import { layOutAll, phone, press, see, startSignedIn, store, until } from './walk';

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

beforeAll(async () => {
  await startSignedIn();
  store().dispatch(require('@/features/missions/actions/list').showMissionDetails(1003, 12));
  await press(/Tap to Open/);
  await until('the cards', () => {
    layOutAll();
    return screen.queryAllByText('LOTAM', { includeHiddenElements: true }).length > 0;
  });
});

test('a notice is read with its map and acknowledged', async () => {
  await press(/Crane works/);
  await see('Operating Requirement');
  screen.getByLabelText('Notice map');
  await press('Acknowledge');
  await see('Acknowledged');
  await until('the mission', () => !screen.queryByText('Notice Details'));
});

test('NOTAMs are searched after a login, read, added and removed', async () => {
  await press('Search');
  await see(/You need to supply your Airservices Australia credentials/);
  type('Username', 'ann');
  type('Password', 'notam');
  await press('Show password', 'Login');
  await see(/login saved/);
  type('Search Aerodrome Code', 'ybbb');
  await press(/^C0007/);
  await press('Done', 'Add A0102/26 YBBBMX', 'Remove A0102/26 YBBBMX');
  await see('Add');
  await until('the removal', () => screen.queryAllByRole('button', { name: /^Add/ }).length === 2);
  expect(phone.alerts).toContain('Remove NOTAM?');
  await press('Close');
});
