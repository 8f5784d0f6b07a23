import { act } from '@testing-library/react';
import { flightAreaRelocationAirspaceCheck } from '@/features/airspace/actions';
import { FlightStatus } from '@/features/airspace/types';
import { initCircle } from '@/features/planMission/rules/flightArea';
import { getEditedFields, getNewMissionLocation } from '@/features/planMission/selectors';
import { INITIAL_NEW_MISSION_LOCATION } from '@/features/planMission/types';
import { DAM, drawWith } from '@/testing/mapStyle';
import { pressAndSettle } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { changeMapEditMode } from '../../actions';
import { getLocationGeometryCenter } from '../../rules/centres';
import { featuresToLocationFeatures } from '../../rules/locationFeatures';
import type { MapFeature } from '../../types';
import { BaseMapView } from './BaseMapView';

const featureCollection = [initCircle(DAM, 80)];
const drawn = {
  ...INITIAL_NEW_MISSION_LOCATION,
  featureCollection,
  features: featuresToLocationFeatures(featureCollection),
  centralCoordinate: { longitude: DAM[0], latitude: DAM[1] },
  flightAreaRadius: 80,
};

test.each(['Exit', 'Save'])(
  'if the app was ended during an edit, "%s" checks the stored area again',
  async (button) => {
    const app = await startApp([], {
      ...signedIn,
      PlanMissionReducer: { newMissionLocation: drawn },
      MapboxReducer: { mapEditMode: 'radius' },
      // The result for the circle of the interrupted edit.
      AirspaceReducer: {
        queryFeatures: [initCircle([149.2, -35.4], 80)],
        airspaceCheckParameters: { radius: 80 },
        airspaceResult: { flightStatus: FlightStatus.CAN_FLY },
      },
    } as never);
    const dispatch = jest.spyOn(app.store, 'dispatch');
    await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
    await pressAndSettle(button);
    const checked = dispatch.mock.calls
      .map(([action]) => action)
      .filter(flightAreaRelocationAirspaceCheck.match)
      .at(-1);
    expect(getLocationGeometryCenter(checked?.payload.queryFeatures?.[0]?.geometry)?.[0]).toBe(DAM[0]);
  },
);

test('saving an unchanged flight area does not count as an edit', async () => {
  // The location as the server sends it.
  const features = drawn.features.map((feature) => ({ ...feature, name: 'Dam wall' }));
  const newMissionLocation = { ...drawn, features, featureCollection: null };
  const app = await startApp([], { ...signedIn, PlanMissionReducer: { newMissionLocation } } as never);
  await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
  const edit = async (camera: { zoom?: number }) => {
    await act(async () => void app.dispatch(changeMapEditMode('radius')));
    await act(async () => window.device.map('Location map')?.moveTo(camera, 0));
    await pressAndSettle('Save');
    return app.select(getEditedFields);
  };
  expect(await edit({})).toEqual([]);
  expect(await edit({ zoom: 15 })).toEqual(['location', 'radius']);
});

test('"Exit" checks the place of a new plan again, even if no area has been drawn', async () => {
  const app = await startApp([], {
    ...signedIn,
    PlanMissionReducer: {
      newMissionLocation: { ...drawn, features: [], featureCollection: null },
      missionStartedInOrvane: true,
    },
    AirspaceReducer: {
      airspaceCheckParameters: { radius: 80 },
      airspaceResult: { flightStatus: FlightStatus.CAN_FLY },
    },
  } as never);
  const dispatch = jest.spyOn(app.store, 'dispatch');
  await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
  await act(async () => void app.dispatch(changeMapEditMode('radius')));
  await act(async () => window.device.map?.('Location map')?.moveTo({ center: [149.2, -35.4], zoom: 15 }, 0));
  await pressAndSettle('Exit');
  const checked = dispatch.mock.calls
    .map(([action]) => action)
    .filter(flightAreaRelocationAirspaceCheck.match)
    .at(-1);
  expect(getLocationGeometryCenter(checked?.payload.queryFeatures?.[0]?.geometry)?.[0]).toBe(DAM[0]);
});

test('an edit moves the circle of a new plan only with the map, and not when the phone is turned', async () => {
  const app = await startApp([], {
    ...signedIn,
    PlanMissionReducer: {
      newMissionLocation: { ...drawn, features: [], featureCollection: null, flightAreaRadius: 50 },
      missionStartedInOrvane: true,
    },
  } as never);
  await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
  const map = () => window.device.map('Location map') as NonNullable<ReturnType<typeof window.device.map>>;
  const moveTo = (camera: Parameters<ReturnType<typeof map>['moveTo']>[0]) => act(async () => map().moveTo(camera, 0));
  const circle = () => {
    const [area] = map().sources() as { shape?: MapFeature }[];
    return { radius: area?.shape?.properties?.radiusMetres, outline: area?.shape?.geometry };
  };
  const before = circle();
  expect(before.radius).toBe(50);

  await act(async () => void app.dispatch(changeMapEditMode('radius')));
  expect(circle()).toEqual(before);
  await moveTo({}); // the same camera again, as when the phone is turned
  expect(circle()).toEqual(before);
  await moveTo({ zoom: 15 });
  expect(circle().radius).not.toBe(50);
});

test('a plan that is saved without an area moves to the present position, not to the last site', async () => {
  const lastSite = { longitude: 149.2, latitude: -35.4 };
  window.device.position.set({ longitude: DAM[0], latitude: DAM[1] });
  const app = await startApp([], {
    ...signedIn,
    NativeCapabilitiesReducer: {
      ...signedIn.NativeCapabilitiesReducer,
      location: { position: null, timeStamp: 0, coordinates: lastSite },
    },
    PlanMissionReducer: { newMissionLocation: drawn },
  } as never);
  await act(async () => drawWith(app, <BaseMapView mapboxCameraJurisdictionId={null} onCameraRest={() => {}} />));
  await act(async () => void app.dispatch(changeMapEditMode('radius')));
  await pressAndSettle('Clear');
  await pressAndSettle('Save');
  expect(app.select(getNewMissionLocation).centralCoordinate).toEqual({ longitude: DAM[0], latitude: DAM[1] });
});
