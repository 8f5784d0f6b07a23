import { screen } from '@testing-library/react-native/pure';
import { control, phoneWith, press, see, startSignedIn, store, until } from './walk';

const { nfc } = phoneWith<{ nfc: { isReading(): boolean; holdTag(id?: string): void } }>();
const isAndroid = process.env.EXPO_OS === 'android';
const openMissionId = () => store().getState().MissionSelectionReducer.currentMissionId;
const tags = () => store().getState().MissionDetailsReducer.NFCProps;

beforeAll(startSignedIn);

test('a mission opens, with its full map and its documentation', async () => {
  await press(/Dam survey/);
  await see('Slide to Activate Mission');
  await press('Full map');
  await see('Mission Time');
  await press('Exit full map', /Tap to Open/);
  await see('Airspace Notices');
  await press('Back');
  await see('READY');
});

test('a card describes what was tapped on the map', async () => {
  const [map] = screen.UNSAFE_root.findAll(({ props }) => props.mapLayerOnPressInfoLayer);
  map?.props.mapLayerOnPressInfoLayer({ properties: [{ name: 'Control zone' }], coordinates: [149, -35] });
  await see('Map Info');
  await press('Close');
});

test('Android reads the tag of an RPA', async () => {
  expect([tags().NFCSupportedStatus, nfc.isReading()]).toEqual([true, isAndroid]);
  nfc.holdTag(undefined);
  nfc.holdTag('04A1B2C3');
  expect(tags().NFCStatus).toBe(isAndroid);
});

test('a mission that the office has cancelled goes on in a backup', async () => {
  await control('PATCH', 'missions/1001', { set: { status: 'CANCELLED' } });
  const { startMission } = require('@/features/missions/actions/run');
  store().dispatch(startMission(1001, true));
  await see('Unable To Sync Mission');
  await press('Back Up');
  await until('the backup', () => openMissionId() !== 1001);
  await see('Slide to Start Pre-Flight');
});

test('the reading of tags ends when the screen closes', async () => {
  await press('Back');
  await until('the end of the reading', () => !nfc.isReading());
});
