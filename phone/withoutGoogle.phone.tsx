// Tests the position on devices without Google's services, such as the controllers of some drones, where the usual
// library finds none. No app runs here.
import { render } from '@testing-library/react-native/pure';
import { noop } from 'es-toolkit';
import { Platform, View } from 'react-native';
import { phoneWith, until } from './walk';

const phone = phoneWith<{
  locationTasks: Map<string, object>;
  isLocationOff: boolean;
  move(...steps: [latitude: number, time: number][]): void;
}>();
const onAndroid = Platform.OS === 'android' ? test : test.skip;
const device = () => require('expo-modules-core').requireNativeModule('DeviceLocationModule');
const position = () => (require('@/platform/position') as typeof import('@/platform/position')).position;

beforeAll(() => {
  render(<View />);
  if (Platform.OS === 'android') device().hasGoogleServices = false;
});

onAndroid('the position is the first that Android finds, and ends the search', async () => {
  const watch = jest.spyOn(device(), 'watch');
  const end = jest.spyOn(device(), 'endWatch');
  const found = position().current();
  await until('the search', () => watch.mock.calls.length > 0);
  phone.move([-33, 1]);
  expect(await found).toMatchObject({ coords: { latitude: -33 } });
  expect(end.mock.calls).toEqual([[watch.mock.calls[0]?.[0]]]);
});

onAndroid('a watch says that the location is switched off, and begins when it is on', async () => {
  phone.isLocationOff = true;
  phone.granted.add('android.permission.ACCESS_FINE_LOCATION');
  const codes: number[] = [];
  const latitudes: number[] = [];
  const stop = position().watch(
    ({ coords }) => latitudes.push(coords.latitude),
    ({ code }) => codes.push(code),
  );
  await until('the message', () => codes.length > 0);
  phone.isLocationOff = false;
  phone.move([-34, 2]);
  stop();
  expect([codes, latitudes]).toEqual([[2], [-34]]);
});

onAndroid('a flight has its track while the app is not in front', async () => {
  phone.granted.add('android.permission.ACCESS_BACKGROUND_LOCATION');
  position().prepareTrack();
  const latitudes: number[] = [];
  const options = { interval: 30000, distanceFilter: 5, notice: { title: 'Flying', body: 'Until the end' } };
  const stop = position().track(({ coords }) => latitudes.push(coords.latitude), noop, options);
  await until('the task', () => phone.locationTasks.size > 0);
  expect([...phone.locationTasks.values()]).toEqual([
    { interval: 30000, distance: 5, title: 'Flying', body: 'Until the end' },
  ]);
  phone.setAppState('background');
  phone.move([-35, 30000], [-36, 60000]);
  await until('the positions', () => latitudes.length > 1);
  stop();
  await until('the end of the task', () => phone.locationTasks.size === 0);
  expect(latitudes).toEqual([-35, -36]);
});
