import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { updateAirspaceCheckResult } from '@/features/airspace/actions';
import { FlightStatus } from '@/features/airspace/types';
import * as permissions from '@/features/device/service/locationPermissions';
import { alerts } from '@/platform/alerts';
import { buildMapDataLayers, DAM, drawWith } from '@/testing/mapStyle';
import { press } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { getMapboxCameraCenterCoordinate } from '../../selectors/mapbox';
import { getMapViewStyle } from '../../selectors/mapStyle';
import { StyleURL } from '../../types';
import { MapGpsIndicatorButton } from '../position/MapGpsIndicatorButton';
import { UserPositionWaitingIndicator } from '../position/UserPositionWaitingIndicator';
import { MapDateTimeLayer } from './MapDateTimeLayer';
import { MapLayerControlPanel } from './MapLayerControlPanel';
import { MapViewStyleButton } from './MapViewStyleButton';

test('the panel shows a main layer as partly selected while one of its layers is off', async () => {
  const app = await startApp([], { MapStyleReducer: { mapDataLayers: buildMapDataLayers({ selected: true }) } });
  drawWith(app, <MapLayerControlPanel showLayerOptions jurisdictionId={1} />);
  fireEvent.click(screen.getByRole('checkbox', { name: 'Masts' }));
  expect(
    screen
      .getAllByRole('checkbox')
      .map((row) => `${row.getAttribute('aria-label')} ${row.getAttribute('aria-checked')}`),
  ).toEqual(['Airspace mixed', 'Aerodromes true', 'Masts false', 'Zones true']);
});

test('the picker offers the two other styles, stores the choice and closes', async () => {
  const app = await startApp([], {});
  drawWith(app, <MapViewStyleButton />);
  press('Map style');
  expect(screen.queryByRole('button', { name: 'Light map' })).toBeNull();
  press('Satellite map');
  expect(app.select(getMapViewStyle)).toBe(StyleURL.SatelliteStreet);
  expect(screen.getAllByRole('button')).toHaveLength(1);
});

test('without permission, the GPS button explains what is missing and then asks for it', async () => {
  const show = jest.spyOn(alerts, 'show').mockResolvedValue('Enable GPS');
  const request = jest.spyOn(permissions, 'requestLocationPermissions').mockImplementation(jest.fn());
  window.device.position.fail(1);
  drawWith(await startApp([], signedIn), <MapGpsIndicatorButton />);
  press('My location, not authorised');
  await waitFor(() => expect(request).toHaveBeenCalled());
  expect(show.mock.calls[0]?.[0]).toBe('Location not authorised');
});

test('the GPS button waits for a position, then moves the camera there', async () => {
  window.device.position.fail(2);
  const locationActive = { active: true, enabled: true, backgroundEnabled: false };
  const app = await startApp([], { NativeCapabilitiesReducer: { locationActive } });
  drawWith(
    app,
    <>
      <MapGpsIndicatorButton />
      <UserPositionWaitingIndicator />
    </>,
  );
  screen.getByText('Waiting for GPS...');
  screen.getByRole('button', { name: 'My location, waiting for GPS' });
  await act(async () => window.device.position.set({ longitude: DAM[0], latitude: DAM[1] }));
  fireEvent.click(await screen.findByRole('button', { name: 'My location' }));
  expect(app.select(getMapboxCameraCenterCoordinate)).toEqual(DAM);
  await waitFor(() => expect(screen.queryByText('Waiting for GPS...')).toBeNull());
});

test("the map shows the mission's time, and after a new airspace check the time of the check", async () => {
  const airspaceResult = { flightStatus: FlightStatus.CAN_FLY, timeZone: 'Pacific/Auckland' };
  const AirspaceReducer = {
    airspaceResult,
    timezone: 'Pacific/Auckland',
    airspaceCheckParameters: { startTime: '2031-06-15T01:23:00Z' },
  };
  const app = await startApp([], { ...signedIn, AirspaceReducer });
  drawWith(app, <MapDateTimeLayer dateTime="2030-06-15T00:00:00Z" />);
  screen.getByText(/2030/);
  act(() => void app.dispatch(updateAirspaceCheckResult({ ...airspaceResult })));
  screen.getByText(/2031-06-15 13:23 NZ/);
});
