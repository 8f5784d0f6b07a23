import { act, screen, waitFor } from '@testing-library/react';
import type { Geometry } from 'geojson';
import { useState } from 'react';
import { airspaceRoot } from '@/features/airspace/sagas/root';
import { createCircleGeometryCollection } from '@/features/map/rules/circles';
import { mapStyleRoot } from '@/features/map/sagas/root';
import { LocationFeatureType as Kind, type LngLat, type LocationFeature, StyleURL } from '@/features/map/types';
import { startFakeServer } from '@/testing/fakeServer';
import { buildMapStyle, DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { MapView } from './MapView';

const feature = (type: Kind, geometry: unknown): LocationFeature => ({
  name: type,
  type,
  geometry: geometry as Geometry,
});
const path = { type: 'LineString', coordinates: [DAM, [149.101, -35.3]] };

const Host = ({ features }: { features: LocationFeature[] }) => {
  const [id, setId] = useState<number | null>(null);
  return (
    <MapView
      mapViewStyle={StyleURL.Street}
      initialSpot={{ longitude: 149.2, latitude: -35.2 }}
      locationFeatures={features}
      mapboxCameraJurisdictionId={id}
      updateMapboxCameraJurisdictionId={setId}
    />
  );
};
const open = async (features: LocationFeature[]) => {
  startFakeServer({
    'GET /mobileapi/user/organisations/5/mapStyle': buildMapStyle(),
    'GET /mobileapi/airspace/validDatasets': { datasets: { airspace: { zones: '7' } } },
  });
  const app = await startApp([mapStyleRoot, airspaceRoot], signedIn);
  await act(async () => drawWith(app, <Host features={features} />));
  await waitFor(() => expect(ids()).toContain('airspace'));
};
const shown = () => window.device.map('Mission map');
const ids = () =>
  shown()
    ?.sources()
    .map(({ id }) => id);

test('a location is drawn and framed without its broken features, below the layers of its jurisdiction', async () => {
  await open([
    feature(Kind.FLIGHT_AREA, squareAround(DAM)),
    feature(Kind.RP, { type: 'Point', coordinates: DAM }),
    feature(Kind.FLIGHT_PATH_LINE, path),
    feature(Kind.OFFSET_DANGER_AREA, { type: 'GeometryCollection', geometries: [path, squareAround(DAM)] }),
    feature(Kind.CIRCLE_NO_FLY_AREA, createCircleGeometryCollection(DAM, 20)),
    feature(Kind.OBSERVER, null),
    feature(Kind.GENERAL_LINE, null),
    feature(Kind.DANGER, { type: 'Polygon', coordinates: null }),
  ]);
  expect(ids()).toEqual([
    'mission-flight-area-0',
    'linestring-container-0',
    'offset-fill-container-0',
    'offset-line-container-0',
    'offset-fill-container-1',
    'circle-centre-container-1',
    'mission-flight-area-label-0',
    'names-mission-marker-0',
    'airspace',
  ]);
  screen.getByText('RP');
  expect(shown()?.region().center).toEqual(DAM.map((value) => expect.closeTo(value, 5)));

  const abroad: LngLat = [152, -35];
  await act(async () => shown()?.press(abroad));
  expect(shown()?.region()).toMatchObject({ center: abroad, zoom: 15 });
  expect(ids()).not.toContain('airspace');
});

test.each([
  ['without a location the camera stays', [], [149.2, -35.2]],
  ['a single point keeps its surroundings', [feature(Kind.RP, { type: 'Point', coordinates: DAM })], DAM],
])('%s', async (_, features, center) => {
  await open(features);
  expect(shown()?.region()).toMatchObject({ center, zoom: 15 });
});
