import { app } from '@/core/app';
import { fetchValidDatasets } from '@/features/airspace/actions';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { getValidDatasets } from '@/features/airspace/selectors';
import { getMapStyleLoading } from '@/features/asyncState/selectors';
import { logoutUser, navToInteractionView } from '@/features/login/actions';
import { getMapStyleState } from '@/store/rootState';
import { after, refusal, silence, startFakeServer } from '@/testing/fakeServer';
import { buildMapDataLayers, buildMapStyle } from '@/testing/mapStyle';
import { pass } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { getRawMapStyle, onLayerGroupToggle, onMainLayerToggle, onStandaloneLayerToggle } from '../actions';
import { getMapDataLayers } from '../selectors/mapStyle';
import { mapStyleRoot } from './root';

const STYLE = 'GET /mobileapi/user/organisations/5/mapStyle';
const DATASETS = 'GET /mobileapi/airspace/validDatasets';

const start = async (slices?: Parameters<typeof startApp>[1]) => {
  jest.useRealTimers();
  const app = await startApp([mapStyleRoot, airspaceRoot], slices);
  jest.useFakeTimers();
  const ask = (seconds = 1) => {
    app.dispatch(getRawMapStyle(5));
    return pass(seconds);
  };
  return { ...app, ask };
};
afterEach(() => jest.useRealTimers());

test('a style is fetched once, with its datasets, and the chosen layers are still there after a restart', async () => {
  const server = startFakeServer({
    [STYLE]: buildMapStyle(),
    [DATASETS]: { datasets: { empty: {}, lost: null, airspace: { zones: '7' } } },
  });
  const first = await start(signedIn);
  await first.ask();
  expect(first.select(getValidDatasets)).toEqual([{ datasetIdentifier: 'zones', value: '7' }]);
  first.dispatch(onStandaloneLayerToggle('Masts', 'Airspace'));

  server.on(DATASETS, () => '<html>Sign in to the Wi-Fi</html>');
  first.dispatch(fetchValidDatasets());
  await pass(1);
  expect(first.select(getValidDatasets)).toHaveLength(1);

  const second = await start();
  await second.ask();
  expect(server.asked('mapStyle')).toHaveLength(1);
  expect(second.select(getMapDataLayers)[0]?.standaloneLayers.map(({ selected }) => selected)).toEqual([true, false]);
  expect(second.select(getMapStyleLoading)).toBe(false);
});

test.each([
  ['a refusal', refusal(500), /./],
  ['a record that is no style', { message: 'Back soon' }, /./],
  ['silence', silence, /Get map style timeout$/],
])(
  "after %s, the other organisation's layers are removed, and the next request tries again",
  async (_, answer, message) => {
    const server = startFakeServer({ [STYLE]: buildMapStyle() }).on(STYLE, answer, 1);
    const app = await start({ ...signedIn, MapStyleReducer: { orgId: 4, mapDataLayers: buildMapDataLayers() } });
    await app.ask(61);
    expect(app.select(getMapDataLayers)).toEqual([]);
    expect(app.select(getMapStyleState)).toMatchObject({
      orgId: null,
      lastError: { message: expect.stringMatching(message) },
    });
    await app.ask();
    expect(server.asked('mapStyle')).toHaveLength(2);
    expect(app.select(getMapStyleState)).toMatchObject({ orgId: 5, lastError: null });
  },
);

test('without a session, fetching a style is a background request, which opens no verification', async () => {
  startFakeServer({ [STYLE]: refusal(401) });
  const { ask } = await start(signedIn);
  const dispatch = jest.spyOn(app, 'dispatch');
  await ask();
  expect(dispatch).toHaveBeenCalledWith(navToInteractionView({ isBackground: true }));
});

test('a style that arrives after the logout is not stored', async () => {
  startFakeServer({ [STYLE]: after(3000, buildMapStyle()) });
  const app = await start(signedIn);
  await app.ask();
  app.dispatch(logoutUser());
  await pass(5);
  expect(app.select(getMapDataLayers)).toEqual([]);
});

test('a main layer is selected according to the rows of the kind that was toggled', async () => {
  const app = await start({ MapStyleReducer: { mapDataLayers: buildMapDataLayers() } });
  const steps = [
    [onMainLayerToggle('Airspace'), [true, true, true, true]],
    [onStandaloneLayerToggle('Masts', 'Airspace'), [undefined, true, false, true]],
    [onStandaloneLayerToggle('Aerodromes', 'Airspace'), [false, false, false, true]],
    [onLayerGroupToggle('Zones', 'Airspace'), [false, false, false, false]],
    [onLayerGroupToggle('Zones', 'Airspace'), [true, false, false, true]],
    [onMainLayerToggle('Weather'), [true, false, false, true]],
    [onMainLayerToggle('Airspace'), [false, false, false, false]],
  ] as const;
  for (const [action, marks] of steps) {
    app.dispatch(action);
    const rows = app.select(getMapDataLayers).flatMap((main) => [main, ...main.standaloneLayers, ...main.layerGroups]);
    expect(rows.map(({ selected }) => selected)).toEqual(marks);
  }
});
