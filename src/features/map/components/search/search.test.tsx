import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { updateBackendExistingLocation } from '@/features/planMission/actions/draft';
import { refusal, startFakeServer } from '@/testing/fakeServer';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { getMapboxCameraCenterCoordinate, getMapboxMapEditMode } from '../../selectors/mapbox';
import { getDefaultName } from '../../service/reverseGeocoding';
import type { MapEditMode } from '../../types';
import { MapSearchButton } from './MapSearchButton';

const SAVED = 'GET /mobileapi/user/missionPlanning/locations';
const PLACES = 'GET /map/geocoding/v5/mapbox.places/*.json';
const place = (name: string) => ({ features: [{ id: 'place.1', place_name: name, center: [150, -34] }] });

const open = async (isConnected = true, mapEditMode: MapEditMode = 'radius') => {
  const app = await startApp([], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected },
    MapboxReducer: { mapEditMode },
  });
  const dispatch = jest.spyOn(app.store, 'dispatch');
  drawWith(app, <MapSearchButton />);
  fireEvent.click(screen.getByRole('button', { name: 'Search' }));
  return { ...app, dispatch };
};
const type = (value: string) =>
  act(async () => fireEvent.change(screen.getByPlaceholderText('Search'), { target: { value } }));
const rows = (name: RegExp) => screen.queryAllByText(name).map(({ textContent }) => textContent);

test('coordinates can be found offline, and the flight area can then be saved there', async () => {
  const server = startFakeServer();
  const app = await open(false, 'viewOnly');
  expect(rows(/^You're offline/)).toHaveLength(1);
  await type('10 20');
  expect(rows(/^Lat/)).toEqual(['Lat: 10 Long: 20', 'Lat: 20 Long: 10']);
  await type('-27.51,153.2895');
  fireEvent.click(screen.getByText('Lat: -27.51 Long: 153.2895'));
  expect(app.select(getMapboxCameraCenterCoordinate)).toEqual([153.2895, -27.51]);
  expect(app.select(getMapboxMapEditMode)).toBe('radius');
  await waitFor(() => expect(screen.queryByPlaceholderText('Search')).toBeNull());
  expect(server.calls).toEqual([]);
});

test("only two saved locations are listed, and the chosen one becomes the draft's location", async () => {
  const features = [{ name: 'Area', type: 'FLIGHT_AREA', geometry: squareAround(DAM, 0.5) }];
  const saved = [null, [], features, features, features].map((own, id) => ({ id, name: `Dam ${id}`, features: own }));
  startFakeServer({ [SAVED]: saved, [PLACES]: place('Dam Road') });
  const app = await open();
  await type('Dam');
  await waitFor(() => expect(rows(/^Dam /)).toEqual(['Dam 2', 'Dam 3', 'Dam Road']));
  expect(rows(/^You're offline/)).toEqual([]);
  fireEvent.click(screen.getByText('Dam 3'));
  const [longitude, latitude] = DAM.map((value) => expect.closeTo(value));
  expect(app.dispatch).toHaveBeenLastCalledWith({
    type: updateBackendExistingLocation.type,
    payload: expect.objectContaining({
      name: 'Dam 3',
      derivedFromId: 3,
      backendLocationCenter: { longitude, latitude },
      locationFeatures: features,
    }),
  });
  expect(app.select(getMapboxCameraCenterCoordinate)).toEqual([longitude, latitude]);
  expect(app.select(getMapboxMapEditMode)).toBe('viewOnly');
});

test('only one search runs at a time, and the results for a cleared text are dropped', async () => {
  let answer = () => {};
  const late = () => new Promise((resolve) => (answer = () => resolve(place('Old place'))));
  const server = startFakeServer({ [SAVED]: refusal(500), [PLACES]: place('New place') }).on(PLACES, late, 1);
  await open();
  await type('O');
  await type('Ol');
  await waitFor(() => expect(server.asked('places')).toHaveLength(1));
  fireEvent.click(screen.getByRole('button', { name: 'Clear search' }));
  await type('N');
  await screen.findByText('New place');
  await act(async () => answer());
  await waitFor(() => expect(server.calls.every(({ end }) => end)).toBe(true));
  expect(rows(/ place$/)).toEqual(['New place']);
  expect(server.calls.flatMap(({ parts }) => parts)).toEqual(['O', 'N']);
});

test('text that is typed during a search is searched for afterwards', async () => {
  const server = startFakeServer({ [SAVED]: [], [PLACES]: place('Dam Road') }).on(PLACES, place('Darwin'), 1);
  await open();
  for (const value of ['D', 'Da', 'Dam'])
    fireEvent.change(screen.getByPlaceholderText('Search'), { target: { value } });
  await screen.findByText('Dam Road');
  expect(server.calls.flatMap(({ parts }) => parts)).toEqual(['D', 'Dam']);
});

test.each([
  [['poi', 'locality', 'address'], 'address'],
  [['poi', 'locality'], 'locality'],
  [['poi'], null],
  [null, null],
])('with places of the kinds %j, a position gets the name of this kind: %s', async (kinds, name) => {
  startFakeServer({ [PLACES]: { features: kinds?.map((text) => ({ text, place_type: [text] })) } });
  expect(await getDefaultName({ longitude: 0, latitude: 0 })).toBe(name);
});
