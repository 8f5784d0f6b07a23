import { fireEvent, screen } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';
import { control, found, goHome, layOut, press, see, startSignedIn, touch, until } from './walk';

// The gesture library's helpers load the testing library, whose main entry would end the app after each test.
jest.mock('@testing-library/react-native', () => require('@testing-library/react-native/pure'));

const rail = (name: string) => found(name, () => screen.queryByRole('button', { name }));

/** Puts a finger on the knob, moves it this far along a rail 360 wide, and lifts it. */
const drag = async (name: string, way = 360) => {
  layOut(await rail(name), { width: 360, height: 60 });
  await rail(name);
  const { fireGestureHandler, getByGestureTestId } = require('react-native-gesture-handler/jest-utils');
  fireGestureHandler(
    getByGestureTestId(name),
    [30, 45, 30 + way, 30 + way].map((absoluteX) => ({ absoluteX })),
  );
};

const confirmByScreenReader = async (name: string) => {
  if (Platform.OS === 'ios') fireEvent(await rail(name), 'accessibilityTap');
  else fireEvent(await rail(name), 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
};

beforeAll(startSignedIn);

test('neither a tap nor a short drag confirms a slide', async () => {
  await touch('Dam survey');
  await see('Mission is Ready');
  await drag('Slide to Activate Mission', 200);
  fireEvent.press(await rail('Slide to Activate Mission'), { nativeEvent: {} });
  await see('Mission is Ready');
});

test('a mission is flown from its activation to the logbook', async () => {
  await drag('Slide to Activate Mission');
  await confirmByScreenReader('Slide to Start Pre-Flight');
  await see('2 / 3');
  await touch('Select Battery Set');
  await see('Reconcile later');
  fireEvent.press(screen.getByRole('radio', { name: 'Reconcile later' }));
  await see('3 / 3');
  await press('Next step');
  await see('Ready to launch');
  await drag('Start Flight Timer');
  await see('00:01');
  await press('Timeline: In-Flight', 'Help: Flight Operations');
  await see('In-Flight Tests (Conditions Apply)');
  await press('GOT IT', 'Close timeline');
  await drag('Slide to Stop Flight Timer');
  await see('Flight #1');
  await press('End All Flying', 'Yes');
  await see('Mission Summary');
  await press('Next step');
  await see('Status Updating...');
  await until('the list', () => screen.queryByText('Mission Finished') === null);

  expect((await control('GET', 'missions/1001')).mission).toMatchObject({
    status: 'COMPLETED',
    sorties: [{ status: 'COMPLETED', pilotId: 7, craftId: 41, batterySetId: null }],
  });
  await goHome();
});

test('an airspace authorisation holds the mission until it is acknowledged', async () => {
  await control('PATCH', 'missions/1018', { authorisation: { id: 90, status: 'APPROVED' } });
  await touch('Late start');
  await confirmByScreenReader('Slide to Activate Mission');
  await see('0 / 1');
  await touch('Authorisation Acknowledgement');
  await see('CASA Automated Authorisation Instrument Created 90');
  await press('Acknowledge');
  await see('1 / 1');
});
