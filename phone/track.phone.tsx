import { Platform } from 'react-native';
import { phoneWith, startSignedIn, store, until } from './walk';

const phone = phoneWith<{
  locationTasks: Map<string, object>;
  isLocationOff: boolean;
  agreesToLocation: boolean;
  move(...steps: [latitude: number, time: number][]): void;
}>();

const BACKGROUND = Platform.OS === 'ios' ? 'background' : 'android.permission.ACCESS_BACKGROUND_LOCATION';
const MISSION = 1001;
const flights = () => require('@/features/missionDetails/actions/flights');
const flight = () =>
  require('@/features/missions/selectors/results').getMissionResultById(store().getState(), MISSION).sorties.at(-1);
const track = (): number[] =>
  flight().metaData[0].sortieUserTimePlaces.map(({ latitude }: { latitude: number }) => latitude);
const after = (seconds: number) => Date.now() + seconds * 1000;

const takeOff = () => {
  store().dispatch(flights().newSortie(MISSION, null, null, null, 'phone'));
  store().dispatch(flights().startSortie(MISSION, flight(), []));
};
const land = () => store().dispatch(flights().abortSortie(MISSION, flight()));

test('a track that an earlier run has left is ended at the start', async () => {
  phone.locationTasks.set('flight-track', {});
  await startSignedIn();
  expect(phone.locationTasks.size).toBe(0);
});

test("the track goes on while the pilot uses the drone's own app, and ends with the flight", async () => {
  phone.granted.add(BACKGROUND);
  takeOff();
  await until('the task', () => phone.locationTasks.size > 0);
  expect([...phone.locationTasks.values()]).toMatchObject([
    { pausesUpdatesAutomatically: false, foregroundService: { notificationTitle: 'Flight in progress' } },
  ]);

  phone.setAppState('background');
  phone.move([-33.1, after(0)], [-33.2, after(10)], [-33.3, after(29.5)]);
  phone.move([-33.4, after(40)], [-33.5, after(60)]);
  await until('the samples', () => track().length >= 3);
  expect(track()).toEqual([-33.1, -33.3, -33.5]);
  await until('the file', () => [...phone.files.values()].some((text) => String(text).includes('"latitude":-33.5,')));

  phone.setAppState('active');
  land();
  await until('the end of the task', () => phone.locationTasks.size === 0);
});

test('without that permission the track is recorded while the app is in front', async () => {
  phone.granted.delete(BACKGROUND);
  takeOff();
  await until('a sample', () => {
    phone.move([-34, after(0)]);
    return track().length > 0;
  });
  expect(phone.locationTasks.size).toBe(0);
  land();
});

if (Platform.OS === 'android')
  test('a flight that starts with the location switched off has a track once it is switched on', async () => {
    phone.granted.add(BACKGROUND);
    Object.assign(phone, { isLocationOff: true, agreesToLocation: true });
    takeOff();
    await until('a sample', () => {
      phone.move([-35, after(0)]);
      return track().includes(-35);
    });
    land();
  });
