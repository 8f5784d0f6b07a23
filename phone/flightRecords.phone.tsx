import { fireEvent, screen } from '@testing-library/react-native/pure';
import type { ReactTestInstance } from 'react-test-renderer';
import { find, found, navigation, press, see, startSignedIn, store, until } from './walk';

const tap = async (name: string | RegExp, role = 'button') => fireEvent.press(await find(role, name));
const slide = async (name: string) =>
  fireEvent(await find('button', name), 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
const field = (name: string) =>
  found(`the field ${name}`, () => screen.queryAllByLabelText(name).find(({ props }) => props.onChangeText));
const type = async (name: string, text: string) => {
  fireEvent.changeText(await field(name), text);
  await until('the text', () => screen.queryAllByDisplayValue(text).length > 0);
};
/** The dialog of a card is drawn before the screen's own "Save". */
const saveDialog = () => fireEvent.press(screen.getAllByRole('button', { name: 'Save' })[0] as ReactTestInstance);
const flights = () =>
  require('@/features/missions/selectors/currentResult').getCurrentMissionSorties(store().getState());

beforeAll(startSignedIn);

test('a flight is set up with the pickers', async () => {
  await tap(/Dam survey/);
  await slide('Slide to Activate Mission');
  await slide('Slide to Start Pre-Flight');

  await tap(/Remote Pilot/);
  await tap(/RP Search/);
  fireEvent(await field('Search Remote Pilots'), 'focus');
  await see('Results');
  await tap(/Ann Lee/);

  await tap(/Select Battery Set/);
  await press('Details of Set A');
  await see('Manufacturer Serial Number');
  await press('OK');
  await tap(/^Set A/, 'radio');

  await tap(/Add Equipment/);
  await tap(/Add Unlisted/);
  await type('Name', 'Tether');
  await press('Save');
  await find('checkbox', 'Tether');
  await press('Done');
  await until('the choices', () => flights()[0].batterySetId === 61 && flights()[0].unlistedEquipmentIds.length === 1);
});

test('its equipment has a screen of its own', async () => {
  navigation().navigate('flightEquipment');
  await see('Tether (Unlisted)');
  await press('Done');
});

test('its record is amended', async () => {
  navigation().navigate('flightRecords', { index: 0 });
  await tap(/Amend this Flight Record/);
  await press('Edit duration', '9', '0');
  await see('00h 00m 90s');
  saveDialog();
  await press('Show 3 of 3');
  await see('No Flight Note Recorded');
  await tap(/Add a Flight Note/);
  await type('Flight Note', 'Gusty');
  saveDialog();
  await see('Gusty');
  await press('Save');
  await see('Duration 01:30');
  expect(flights()[0]).toMatchObject({ notes: 'Gusty', batterySetId: 61 });
  await press('Back');
});

test('a missing flight names what it lacks', async () => {
  navigation().navigate('flightRecords', { index: -1 });
  await see('Missing Flight');
  await press('Save');
  await see('Flight Duration | RPA | Battery Set');
  await press('OK', 'Cancel', 'Leave');
  await until('the mission', () => navigation().getCurrentRoute()?.name === 'missionDetail');
});
