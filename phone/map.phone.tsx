import { cleanupAsync, fireEvent, render, screen } from '@testing-library/react-native/pure';
import { delay } from 'es-toolkit';
import { createRef, type ReactNode, useState } from 'react';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import type { MapLayersInfo } from '@/features/airspace/types';
import { type MapDataLayer, StyleURL } from '@/features/map/types';
import type { MapHandle } from '@/platform/map/types';
import { layOutAll, natives, phone, press, see, startSignedIn, store, until } from './walk';

const BRIDGE = 1002;

const draw = async (shown: ReactNode) => {
  await cleanupAsync();
  render(
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <Provider store={store()}>{shown}</Provider>
    </SafeAreaProvider>,
  );
};
const native = (name: string, id: string) => natives(name).find(({ props }) => props.id === id);
const dataLayers = (): MapDataLayer[] => store().getState().MapStyleReducer.mapDataLayers ?? [];

/** Gives the map its size and its style. It needs the first to draw its children, and the second to be ready. */
const loadMap = async () => {
  await until('the map to be prepared', () => {
    layOutAll();
    return natives('MapView').length > 0;
  });
  natives('MapView')[0]?.props.onMapChange({ nativeEvent: { type: 'DidFinishLoadingStyle', payload: '{}' } });
};

const Mission = () => {
  const { MapView } = require('@/features/missionDetails/components/map/MapView');
  const { FullMapViewButtons } = require('@/features/map/components/controls/FullMapViewButtons');
  const { MapDateTimeLayer } = require('@/features/map/components/controls/MapDateTimeLayer');
  const { renderMapLayerFeaturesWithNotices } = require('@/features/map/components/info/featureInfo');
  const { missionList } = store().getState().MissionListReducer;
  const [jurisdictionId, setJurisdictionId] = useState(null);
  const [tapped, setTapped] = useState<MapLayersInfo>();
  return (
    <>
      <MapView
        mapViewStyle={StyleURL.Street}
        locationFeatures={missionList.find(({ id }) => id === BRIDGE)?.location?.features}
        notices={missionList.flatMap(({ missionNoticeList }) => missionNoticeList ?? []).map(({ notice }) => notice)}
        mapboxCameraJurisdictionId={jurisdictionId}
        updateMapboxCameraJurisdictionId={setJurisdictionId}
        mapLayerOnPressInfoLayer={setTapped}
      />
      <FullMapViewButtons
        isVisible
        showLayerOptions
        mapViewStyle={StyleURL.Street}
        mapboxCameraJurisdictionId={jurisdictionId}
      />
      <MapDateTimeLayer name="Mission Time" />
      {renderMapLayerFeaturesWithNotices({ mapDataLayers: dataLayers(), mapLayerFeatures: tapped, isLandscape: false })}
    </>
  );
};

beforeAll(startSignedIn);

test("a mission's map holds its location, its notices and the layers, each image once", async () => {
  await draw(<Mission />);
  await loadMap();
  await see('RP');
  await until('the data layers', () => Boolean(native('CircleLayer', 'aus_aerodromes')));
  await until('the notices', () => Boolean(native('FillLayer', 'aerowynd-notice-mapview-lotam_fill')));
  expect(native('SymbolLayer', 'mission-flight-area-label-0_symbolLayer')).toBeDefined();
  expect(natives('Images').map(({ props }) => Object.keys(props.images))).toEqual([
    expect.arrayContaining(['dangerArea', 'noFly', 'aerodrome']),
  ]);

  fireEvent.press(screen.getByRole('checkbox', { name: 'Grid' }));
  await until('the grid', () => Boolean(native('LineLayer', 'aus_grid_cells')));
});

test('a tap on an aerodrome shows its name', async () => {
  const properties = { sourceId: 'airspace', layerId: 'aus_aerodromes', NAME: 'Lake <East> & West' };
  const payload = { features: [{ properties }], coordinates: { longitude: 149.14, latitude: -35.3 } };
  native('ShapeSource', 'airspace')?.props.onMapboxShapeSourcePress({
    nativeEvent: { payload: JSON.stringify(payload) },
  });
  await see('Lake <East> & West');
});

test('a style name that the map does not know removes its own source and nothing else', async () => {
  const { updateMapDataLayers } = require('@/features/map/actions');
  const sound = dataLayers();
  const spoilt = sound.map((main) => ({
    ...main,
    standaloneLayers: main.standaloneLayers.map((layer) => ({ ...layer, layerStyle: { circleGlow: 1 } })),
  }));
  store().dispatch(updateMapDataLayers(spoilt));
  while (native('ShapeSource', 'airspace')) await delay(50);
  expect(phone.problems.splice(0).join()).toContain('circleGlow');
  expect(native('LineLayer', 'aus_grid_cells')).toBeDefined();
  expect(native('ShapeSource', 'aerowynd-notice-mapview-error-fallback')).toBeDefined();

  store().dispatch(updateMapDataLayers(sound));
  await until('the layer', () => Boolean(native('CircleLayer', 'aus_aerodromes')));
});

test('the controls of a planning map are drawn, and the search finds a place', async () => {
  const { map } = require('@/platform/map');
  const handle = createRef<MapHandle>();
  const { MapViewNavigationBar } = require('@/features/map/components/controls/MapViewNavigationBar');
  const { MapViewControlBarRight } = require('@/features/map/components/controls/MapViewControlBarRight');
  const { MapViewStyleButton } = require('@/features/map/components/controls/MapViewStyleButton');
  const { AvatarLocation } = require('@/features/map/components/position/AvatarLocation');
  const { MapGpsIndicatorButton } = require('@/features/map/components/position/MapGpsIndicatorButton');
  const { MapSearchButton } = require('@/features/map/components/search/MapSearchButton');
  const { NoticeLayerStatusBanner } = require('@/features/notices/components/map/NoticeLayerStatusBanner');
  await draw(
    <>
      <map.MapView ref={handle} label="Site" baseStyle={StyleURL.Light} start={{ center: [149.1, -35.3], zoom: 15 }}>
        <AvatarLocation />
      </map.MapView>
      <MapViewNavigationBar organisationAvatar headerText="Location" />
      <MapViewControlBarRight>
        <MapSearchButton />
        <MapGpsIndicatorButton />
        <MapViewStyleButton />
      </MapViewControlBarRight>
      <NoticeLayerStatusBanner status="DEGRADED" />
    </>,
  );
  await loadMap();
  await until('the avatar', () => natives('MarkerView').length === 1);
  expect(await handle.current?.visibleBounds()).toEqual([149.1, -35.308, 149.104, -35.3]);
  await press('Map style', 'Satellite map', 'Search');
  await see(/Search by name/);
  const before = store().getState().MapboxReducer.cameraCenterCoordinate;
  fireEvent.changeText(screen.getByPlaceholderText('Search'), 'Mill Lane');
  await press('Mill Lane, Weir');
  expect(store().getState().MapboxReducer.cameraCenterCoordinate).not.toEqual(before);
});
