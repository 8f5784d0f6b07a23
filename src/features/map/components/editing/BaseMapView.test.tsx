import { act } from '@testing-library/react';
import { fetchJurisdiction } from '@/features/airspace/actions';
import { clearUpCurrentPlanningDetails, updateBackendExistingLocation } from '@/features/planMission/actions/draft';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { getNewMissionLocation } from '@/features/planMission/selectors';
import { INITIAL_NEW_MISSION_LOCATION, type PlanMissionState } from '@/features/planMission/types';
import { DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { press, pressAndSettle } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { changeMapEditMode, updateMapCameraCenterCoordinate } from '../../actions';
import { getLocationGeometryCenter } from '../../rules/centres';
import { featuresToLocationFeatures } from '../../rules/locationFeatures';
import { locationFeaturesToFeatures } from '../../rules/mapFeatures';
import { getMapboxCameraCenterCoordinate, getMapboxMapEditMode } from '../../selectors/mapbox';
import { LocationFeatureType as Kind, type LngLat, type MapEditMode, type MapFeature } from '../../types';
import { BaseMapView } from './BaseMapView';

const AWAY: LngLat = [149.2, -35.4];
const others = locationFeaturesToFeatures([
  { name: 'Pilot', type: Kind.RP, geometry: { type: 'Point', coordinates: DAM } },
  { name: 'Mast', type: Kind.DANGER, geometry: squareAround(DAM) },
]);
const featureCollection = [initCircle(DAM, 80), ...others];
const drawn = {
  ...INITIAL_NEW_MISSION_LOCATION,
  featureCollection,
  features: featuresToLocationFeatures(featureCollection),
  centralCoordinate: { longitude: DAM[0], latitude: DAM[1] },
  flightAreaRadius: 80,
};

const newPlan = {
  newMissionLocation: { ...drawn, features: [], featureCollection: null },
  missionStartedInOrvane: true,
};

const theMap = () => window.device.map?.('Location map');
const label = () => theMap()?.sources()[0]?.layers[2]?.style?.textField;
const pan = () => act(async () => theMap()?.moveTo({ center: AWAY, zoom: 15 }, 0));
const longitudeOf = (features?: MapFeature[] | null) => getLocationGeometryCenter(features?.[0]?.geometry)?.[0];

const open = async (plan: Partial<PlanMissionState> = {}, mapEditMode: MapEditMode = 'viewOnly') => {
  const app = await startApp([], {
    ...signedIn,
    PlanMissionReducer: { newMissionLocation: drawn, ...plan },
    MapboxReducer: { mapEditMode },
  });
  const dispatch = jest.spyOn(app.store, 'dispatch');
  await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
  const checks = () => dispatch.mock.calls.map(([action]) => action).filter(fetchJurisdiction.match);
  return {
    ...app,
    edit: () => act(async () => app.dispatch(changeMapEditMode('radius'))),
    location: () => app.select(getNewMissionLocation),
    checked: () => checks().at(-1)?.payload.queryFeatures,
  };
};

test.each([[[]], [['Clear', 'Pin']]])(
  'saving a moved circle replaces only the flight area; pressed before: %j',
  async (presses) => {
    const { edit, location, checked } = await open();
    await edit();
    expect(label()).toBe('80m');
    await pan();
    for (const name of presses) await pressAndSettle(name);
    expect(location()).toEqual(drawn);
    await pressAndSettle('Save');

    const { features, flightAreaRadius, centralCoordinate, dirty } = location();
    expect(features.map(({ type }) => type)).toEqual([Kind.CIRCLE_FLIGHT_AREA, Kind.RP, Kind.DANGER]);
    expect([centralCoordinate?.longitude, longitudeOf(checked())]).toEqual(
      [0, 0].map(() => expect.closeTo(AWAY[0], 1)),
    );
    expect(flightAreaRadius).toBeGreaterThan(100);
    expect([label(), dirty]).toEqual([`${flightAreaRadius}m`, true]);
  },
);

test.each<[string, Partial<PlanMissionState>]>([
  ['the circle of a new plan', newPlan],
  ['a drawn area', {}],
])('an edit after a search starts at the place that was found, even if %s is still visible', async (_, plan) => {
  const found: LngLat = [DAM[0] + 0.002, DAM[1]];
  const { edit, location, checked } = await open(plan);
  await act(async () => theMap()?.moveTo({ center: found, zoom: 15 }, 0));
  await edit();
  await pressAndSettle('Save');
  expect(location().centralCoordinate?.longitude).toBeCloseTo(found[0], 3);
  expect(longitudeOf(checked())).toBeCloseTo(found[0], 3);
});

test.each([['viewOnly'], ['radius'], ['unselected'], ['interrupted']] as const)(
  '"Save" right after a search stores the place that was found; edit mode before the search: %s',
  async (mode) => {
    const { dispatch, location, checked } = await open({}, mode === 'interrupted' ? 'radius' : 'viewOnly');
    if (mode !== 'viewOnly') await act(async () => void dispatch(changeMapEditMode('radius')));
    if (mode === 'unselected') await pressAndSettle('Clear');
    for (const action of [updateMapCameraCenterCoordinate(AWAY), changeMapEditMode('radius')])
      act(() => void dispatch(action));
    press('Save');
    await act(async () => {});
    expect([location().centralCoordinate?.longitude, longitudeOf(checked())]).toEqual(
      [0, 0].map(() => expect.closeTo(AWAY[0], 5)),
    );
  },
);

test('after a search on a map that was zoomed out, the flight area has the radius of the plan', async () => {
  const { dispatch, location } = await open();
  await act(async () => theMap()?.moveTo({ zoom: 8 }, 0));
  await act(async () => {
    dispatch(updateMapCameraCenterCoordinate(AWAY));
    dispatch(changeMapEditMode('radius'));
  });
  await pressAndSettle('Save');
  expect(location().flightAreaRadius).toBeCloseTo(80, 0);
});

test('"Exit" shows the stored area again, and the airspace is checked there', async () => {
  const { edit, location, checked } = await open();
  await edit();
  await pan();
  await pressAndSettle('Exit');
  expect([label(), longitudeOf(checked()), location()]).toEqual(['80m', DAM[0], drawn]);
});

test('"Exit" after a search brings the map back to the plan', async () => {
  const { dispatch, select } = await open();
  await act(async () => {
    dispatch(updateMapCameraCenterCoordinate(AWAY));
    dispatch(changeMapEditMode('radius'));
  });
  await pressAndSettle('Exit');
  expect(select(getMapboxCameraCenterCoordinate)).toEqual(DAM);
});

test('"Save" after "Clear" changes nothing while the position of the device is unknown', async () => {
  const { edit, location } = await open();
  await edit();
  await pressAndSettle('Clear');
  expect(label()).toBeUndefined();
  await pressAndSettle('Save');
  expect([label(), location()]).toEqual(['80m', drawn]);
});

test('saving a flight area does not change a locked draft', async () => {
  const { location } = await open({ isLocked: true }, 'radius');
  await pan();
  await pressAndSettle('Save');
  expect(location()).toEqual(drawn);
});

test('after a restart, an edit starts again at the stored area, and it ends when the plan is closed', async () => {
  const { dispatch, select } = await open({}, 'radius');
  expect(label()).toBe('80m');
  await act(async () => dispatch(clearUpCurrentPlanningDetails(5)));
  expect(select(getMapboxMapEditMode)).toBe('viewOnly');
});

test('a saved location that is chosen during an edit is shown and checked with all its features', async () => {
  const { edit, dispatch, checked } = await open();
  await edit();
  await pan();
  const area = initCircle(DAM, 300);
  await act(async () => dispatch(updateBackendExistingLocation('Dam', null, area, 4, [], [area, ...others])));
  expect([label(), checked()]).toEqual(['300m', [area, ...others]]);
});
