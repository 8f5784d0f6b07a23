import { act, screen, waitFor } from '@testing-library/react';
import type { Feature } from 'geojson';
import type { ReactNode } from 'react';
import { getMapLayersInfo } from '@/features/airspace/selectors';
import { TapResponse } from '@/features/airspace/types';
import { map } from '@/platform/map';
import { buildMapDataLayers, DAM, drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { locationFeaturesToMakers } from '../../rules/mapFeatures';
import { getMapboxMapEditMode } from '../../selectors/mapbox';
import { LocationFeatureType, type MapEditMode } from '../../types';
import { MapLayersView } from './MapLayersView';
import { MarkerLayer } from './MarkerLayer';

const open = async (layer: ReactNode, mapEditMode: MapEditMode = 'viewOnly') => {
  const app = await startApp([], {
    ...signedIn,
    MapboxReducer: { mapEditMode },
    MapStyleReducer: { mapDataLayers: buildMapDataLayers() },
    AirspaceReducer: { validDatasets: [{ datasetIdentifier: 'zones', value: '7' }] },
  });
  await act(async () =>
    drawWith(
      app,
      <map.MapView label="Site" baseStyle="light-v10" start={{ center: DAM, zoom: 15 }}>
        {layer}
      </map.MapView>,
    ),
  );
  await waitFor(() => expect(window.device.map('Site')).toBeDefined());
  return app;
};

test.each<[MapEditMode, string[], MapEditMode]>([
  ['viewOnly', ['press', 'clear', `press at ${DAM}`], 'viewOnly'],
  ['unselected', ['press'], 'radius'],
  ['radius', ['press'], 'radius'],
])('a tap on a data layer in the mode %s', async (mode, expected, nextMode) => {
  const calls: string[] = [];
  const app = await open(
    <MapLayersView
      mapboxCameraJurisdictionId={1}
      tapResponse={TapResponse.AirspaceChecker}
      onCustomPress={(tapped) => calls.push(tapped ? `press at ${tapped.geometry.coordinates}` : 'press')}
      clearMapTapping={() => calls.push('clear')}
    />,
    mode,
  );
  const features = [{ NAME: 'Tower' }, { NAME: 'Tower', again: true }, { id: 4 }, null].map(
    (properties): Feature => ({ type: 'Feature', geometry: { type: 'Point', coordinates: DAM }, properties }),
  );
  act(() => window.device.map('Site')?.sources()[0]?.onPress?.({ position: DAM, features }));
  expect(calls).toEqual(expected);
  expect(app.select(getMapboxMapEditMode)).toBe(nextMode);
  expect(app.select(getMapLayersInfo)).toEqual({ properties: [{ NAME: 'Tower' }], coordinates: DAM });
});

test.each([
  [30, true, 30],
  [31, true, 0],
  [1, false, 0],
])('with %i points of interest, view-only %s, %i detailed markers are drawn', async (count, viewOnly, views) => {
  const point = {
    name: 'Pylon',
    type: LocationFeatureType.POINT_OF_INTEREST,
    geometry: { type: 'Point' as const, coordinates: DAM },
  };
  await open(<MarkerLayer viewOnly={viewOnly} features={locationFeaturesToMakers(Array(count).fill(point))} />);
  expect(screen.queryAllByText('POI')).toHaveLength(views);
});
