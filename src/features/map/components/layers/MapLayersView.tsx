import { point } from '@turf/helpers';
import type { Feature, Point } from 'geojson';
import { Fragment, useEffect, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { logException } from '@/core/logging';
import { fetchValidDatasets, updateMapLayersInfo } from '@/features/airspace/actions';
import { getAirspaceCheckResult, getValidDatasets } from '@/features/airspace/selectors';
import { type AirspaceCheckParameters, type MapLayersInfo, TapResponse } from '@/features/airspace/types';
import { getNetworkConnected } from '@/features/device/selectors';
import { getCurrentRouteName } from '@/navigation/service/routeSelectors';
import { map } from '@/platform/map';
import type { ShapeSourceProps } from '@/platform/map/types';
import type { RootState } from '@/store/rootState';
import { changeMapEditMode } from '../../actions';
import { type DataSource, getDataSources } from '../../rules/dataSources';
import { getNamedProperties } from '../../rules/featureInfo';
import { getSpriteImages } from '../../rules/mapStyle';
import { getMapboxMapEditMode } from '../../selectors/mapbox';
import { getMapDataLayers, getMapStyleSpriteList } from '../../selectors/mapStyle';
import { LayerBoundary } from './LayerBoundary';

type Props = {
  /** Only the data layers of this jurisdiction are drawn. */
  mapboxCameraJurisdictionId: number | null | undefined;
  airspaceCheckParameters?: Partial<AirspaceCheckParameters>;
  tapResponse?: TapResponse;
  /** For `TapResponse.AirspaceChecker` a tap calls it twice: to close what is open, then with the point to check. */
  onCustomPress?: (tapped?: Feature<Point>) => void;
  hasTapInfo?: boolean;
  mapLayerOnPressInfoLayer?: (info: MapLayersInfo) => void;
  clearMapTapping?: () => void;
};

const report = (failure: Error) => logException(failure, 'MapLayersView');

const Source = ({ type, ...source }: DataSource) =>
  type === 'vector' ? <map.VectorSource {...source} /> : <map.ShapeSource {...source} />;

/** A source that has failed is left out until its layers change. */
const GuardedSource = (source: DataSource) => {
  const layers = JSON.stringify(source.layers);
  const [failure, setFailure] = useState({ layers: '', count: 0 });
  const onError = (error: Error) => {
    report(error);
    setFailure({ layers, count: failure.count + 1 });
  };
  return (
    failure.layers !== layers && (
      <LayerBoundary key={failure.count} onError={onError}>
        <Source {...source} />
      </LayerBoundary>
    )
  );
};

const DataLayers = ({ mapboxCameraJurisdictionId, airspaceCheckParameters, ...host }: Props) => {
  const store = useStore<RootState>();
  const mapDataLayers = useSelector(getMapDataLayers);
  const validDatasets = useSelector(getValidDatasets);
  const result = useSelector(getAirspaceCheckResult);
  const sprites = useSelector(getMapStyleSpriteList);
  const sources = getDataSources({
    mapDataLayers,
    validDatasets,
    result,
    jurisdictionId: mapboxCameraJurisdictionId,
    parameters: airspaceCheckParameters,
  });

  const onPress: ShapeSourceProps['onPress'] = ({ position, features }) => {
    const info = { properties: getNamedProperties(features), coordinates: position };
    store.dispatch(updateMapLayersInfo(info));
    if (host.hasTapInfo) host.mapLayerOnPressInfoLayer?.(info);

    if (getCurrentRouteName(store.getState()) !== 'missionDetail') {
      const mode = getMapboxMapEditMode(store.getState());
      if (mode === 'unselected') store.dispatch(changeMapEditMode('radius'));
      host.onCustomPress?.();
      if (mode !== 'viewOnly') return;
      host.clearMapTapping?.();
    }
    if (host.tapResponse === TapResponse.AirspaceChecker) host.onCustomPress?.(point(position));
  };

  return (
    <>
      {sprites.length > 0 && <map.Images images={getSpriteImages(sprites)} />}
      {/* A source added later would lie on top of the others, so the key creates all of them again. */}
      <Fragment key={sources.map(({ id }) => id).join()}>
        {sources.map((source) => (
          <GuardedSource key={source.id} {...source} onPress={source.layers.length ? onPress : undefined} />
        ))}
      </Fragment>
    </>
  );
};

/** Draws the organisation's airspace layers and responds to taps on them. */
export const MapLayersView = (props: Props) => {
  const dispatch = useDispatch();
  const isConnected = useSelector(getNetworkConnected);
  useEffect(() => {
    if (isConnected) dispatch(fetchValidDatasets());
  }, [dispatch, isConnected]);

  return (
    <LayerBoundary onError={report}>
      <DataLayers {...props} />
    </LayerBoundary>
  );
};
