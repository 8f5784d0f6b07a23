import { findKey } from 'es-toolkit';
import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { useNow } from '@/components/hooks/useNow';
import { appColors } from '@/core/palette';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { hasPosition } from '@/features/map/rules/bounds';
import { getPolygonGeometry } from '@/features/map/rules/geometry';
import type { MapFeature } from '@/features/map/types';
import { getShownFlightStatus } from '@/features/notices/selectors';
import { map } from '@/platform/map';
import type { MapLayer } from '@/platform/map/types';
import { endPassedAirspaceCheck } from '../actions';
import {
  getCheckpointMarker,
  MARKER_AIRSPACE,
  MARKER_AIRSPACE_ADVISE,
  MARKER_AIRSPACE_BLOCK,
  MARKER_AIRSPACE_PASS,
} from '../rules/markers';
import { AirspaceStatusIconMap } from '../rules/statusIcons';
import type { AirspaceCheckParameters } from '../types';

type Props = {
  queryFeatures: MapFeature[];
  nearbyFeatures?: MapFeature[];
  airspaceCheckParameters?: Partial<AirspaceCheckParameters>;
};

const IMAGES = { MARKER_AIRSPACE, MARKER_AIRSPACE_ADVISE, MARKER_AIRSPACE_BLOCK, MARKER_AIRSPACE_PASS };
const { transparent, defaultRefreshIconColor, missionPlanning } = appColors;

const line = (id: string, lineColor: string, lineDasharray = [1, 0]): MapLayer => ({
  id,
  type: 'line',
  style: { lineWidth: 3, lineColor, lineDasharray },
});

const label = (id: string, minZoom: number, metres?: number | null): MapLayer => ({
  id,
  type: 'symbol',
  minZoom,
  maxZoom: 20,
  style: {
    textField: typeof metres === 'number' ? `${metres} m` : '',
    textAnchor: 'bottom',
    textSize: 12,
    // Inside a tight curve the letters would run into each other.
    textLetterSpacing: 0.2,
    textHaloColor: 'white',
    textHaloWidth: 1.5,
    symbolPlacement: 'line',
    // The usual spacing leaves no place for a label on a small circle.
    symbolSpacing: 150,
  },
});

const renderAreas = (features: MapFeature[], prefix: string, layersOf: (id: string) => MapLayer[]) =>
  features.map(({ geometry, properties }, index) => {
    if (!hasPosition(geometry) || geometry.type === 'Point') return null;
    const id = String(properties?.id ?? `${prefix}-${index}`);
    return <map.ShapeSource key={id} id={id} shape={getPolygonGeometry(geometry) ?? geometry} layers={layersOf(id)} />;
  });

/** Removes the verdict once its time window has passed, as the map may stay open overnight. */
const usePassing = () => {
  const dispatch = useDispatch();
  const now = useNow();
  useEffect(() => {
    dispatch(endPassedAirspaceCheck(now));
  }, [dispatch, now]);
};

/** The areas and the marker of an airspace check on a map, in the colour of its verdict. */
export const AirspaceFeaturesMapLayer = ({
  queryFeatures,
  nearbyFeatures = [],
  airspaceCheckParameters: parameters,
}: Props) => {
  usePassing();
  // While a check runs, the status is still that of the previous one.
  const isLoading = useSelector(getAirspaceCheckLoading);
  const flightStatus = useSelector(getShownFlightStatus);
  if (queryFeatures.length === 0) return null;
  const checkpoint = queryFeatures.find(({ geometry }) => geometry?.type === 'Point');
  const marker = getCheckpointMarker(flightStatus, isLoading);
  const iconImage = findKey(IMAGES, (image) => image === marker);
  const colour = (!isLoading && flightStatus && AirspaceStatusIconMap[flightStatus]?.backgroundColor) || transparent;
  return (
    <>
      <map.Images images={IMAGES} />
      {renderAreas(nearbyFeatures, 'airspace-nearby', (id) => [
        line(`${id}_fillLine_nearby`, isLoading ? transparent : missionPlanning.defaultIconColor),
        label(`${id}_symbolLayer_nearby`, 12, parameters?.nearestFeatureSearchRadiusMeters),
      ])}
      {renderAreas(queryFeatures, 'airspace-area', (id) => [
        { id: `${id}_fillLayer`, type: 'fill', style: { fillColor: colour, fillOpacity: 0.2 } },
        isLoading ? line(`${id}_fillLine`, defaultRefreshIconColor, [4, 4]) : line(`${id}_fillLine`, colour),
        label(`${id}_symbolLayer`, 14, parameters?.radius),
      ])}
      {checkpoint && (
        <map.ShapeSource
          // The newest source is drawn on top, so the marker is created again with the areas.
          key={queryFeatures.map(({ properties }) => properties?.id).join()}
          id="checkpoint"
          shape={checkpoint}
          layers={[
            {
              id: 'checkpointImage',
              type: 'symbol',
              style: { iconImage, iconAllowOverlap: true, iconIgnorePlacement: true, iconAnchor: 'bottom' },
            },
          ]}
        />
      )}
    </>
  );
};
