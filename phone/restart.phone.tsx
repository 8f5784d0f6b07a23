// Tests a restart in flight: the system ends the app to make room for the drone's own, and the pilot opens it again.
import { Platform } from 'react-native';
import { control, phoneWith, restartApp, startSignedIn, store, until } from './walk';

process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT = 'sld';

const phone = phoneWith<{
  locationTasks: Map<string, { timeInterval?: number }>;
  isTrackNoticeShown: boolean;
  hasAllFilesAccess: boolean;
  notifications: Map<string, { body: string }>;
  readingTakes: number;
  move(...steps: [latitude: number, time: number][]): void;
}>();
const isAndroid = Platform.OS === 'android';

const MISSION = 1001;
const OTHER_MISSION = 1002;
const flights = () => require('@/features/missionDetails/actions/flights');
const result = () => require('@/features/missions/selectors/results').getMissionResultById(store().getState(), MISSION);
const track = (): number[] =>
  result()
    .sorties.at(-1)
    .metaData?.[0]?.sortieUserTimePlaces.map(({ latitude }: { latitude: number }) => latitude) ?? [];

const shown = () => [...phone.notifications.values()].map(({ body }) => body);

const start = async () => {
  restartApp();
  await until('the state', () => require('@/store/store').persistor.isLoaded());
};

beforeAll(async () => {
  phone.granted.add(isAndroid ? 'android.permission.ACCESS_BACKGROUND_LOCATION' : 'background');
  phone.hasAllFilesAccess = true;
  await startSignedIn();
});

test.each([
  ['fast', 0],
  ['slow', 1500],
])('with a %s storage, what was under way goes on after a restart in flight', async (_, readingTakes) => {
  const file = 'file:///attached.pdf';
  phone.files.set(file, 'plan');
  const attachment = { id: 'a', missionId: OTHER_MISSION, path: file };
  store().dispatch(require('@/features/attachments/actions').storeAttachment([attachment]));
  if (isAndroid) store().dispatch(require('@/features/flightLogs/actions').startFlightLogging());
  store().dispatch(flights().newSortie(MISSION, null, null, null, 'phone'));
  store().dispatch(flights().startSortie(MISSION, result().sorties.at(-1), []));
  await until('the first place', () => {
    phone.move([-33.1, Date.now()]);
    return track().length > 0;
  });
  const movingFrom = { missionId: 999, flights: [] };
  store().dispatch(require('@/features/missions/actions/copies').updateMissionResult({ ...result(), movingFrom }));
  await require('@/core/app').app.flush();
  phone.locationTasks.set('flight-track', {}); // Android's library stores the options, but cannot read them back
  phone.notifications.clear(); // the service's notification ends with the app

  phone.readingTakes = readingTakes;
  await start();
  store().dispatch(require('@/features/missions/actions/list').deleteMissionByMissionId(OTHER_MISSION));
  await until('the next place', () => {
    phone.move([-33.2, Date.now() + 60000]);
    return track().includes(-33.2);
  });
  await until('the options', () => phone.locationTasks.get('flight-track')?.timeInterval === 30000);
  await until('the end of the move', () => !result().movingFrom);
  await until('the removal', () => !phone.files.has(file));
  if (isAndroid) await until('the logging mode', () => shown().includes('Background flight log sync is running'));

  store().dispatch(flights().abortSortie(MISSION, result().sorties.at(-1)));
  await until('the end of the task', () => phone.locationTasks.size === 0);
  expect(phone.isTrackNoticeShown).toBe(false);
});

test('a track that no flight needs any more ends with its notice, on Android once the app is in front', async () => {
  phone.locationTasks.set('flight-track', {});
  phone.isTrackNoticeShown = isAndroid;
  phone.setAppState('background');
  await start();
  if (isAndroid) expect(phone.locationTasks.size).toBe(1);
  phone.setAppState('active');
  await until('the end of the task', () => phone.locationTasks.size === 0);
  expect(phone.isTrackNoticeShown).toBe(false);
});

test('an app that the system starts only for a message does not renew the session', async () => {
  const login = () => require('@/features/login/actions');
  const accessTokenExpirationDate = '2026-01-01T00:00:00Z';
  const expiry = () => store().getState().AuthReducer.authentications.accessTokenExpirationDate;
  store().dispatch(login().updateAuthentications({ isAuthenticated: true, accessTokenExpirationDate }));
  await require('@/core/app').app.flush();
  const renewals = async () =>
    (await control('GET', 'requests')).requests.filter(({ path }: { path: string }) => /token/.test(path)).length;
  const before = await renewals();

  phone.setAppState('background');
  await start();
  for (let look = 0; look < 20; look++) await until('a moment', () => true);
  expect([await renewals(), expiry()]).toEqual([before, accessTokenExpirationDate]);

  phone.setAppState('active');
  store().dispatch(login().verifyStoredTokens());
  await until('the renewal', () => expiry() !== accessTokenExpirationDate);
});
