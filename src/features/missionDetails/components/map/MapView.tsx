import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { entriesOf } from '@/core/general';
import { EMPTY_LIST } from '@/core/selecting';
import { responsiveHeight, responsiveWidth } from '@/core/sizes';
import { getAirspaceCheckParameters } from '@/features/airspace/selectors';
import { type MapLayersInfo, TapResponse } from '@/features/airspace/types';
import { LocationLayers } from '@/features/map/components/layers/LocationLayers';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { PolygonSymbolAreaLayer } from '@/features/map/components/layers/PolygonAreaLayer';
import { useJurisdictionAt } from '@/features/map/components/useJurisdictionAt';
import { useMapStyle } from '@/features/map/components/useMapStyle';
import { getFeatureBounds } from '@/features/map/rules/bounds';
import { coordinateToPosition } from '@/features/map/rules/centres';
import { FLIGHT_AREA_LABEL } from '@/features/map/rules/layerStyles';
import { isPolygonLocationFeature } from '@/features/map/rules/locationFeatures';
import {
  type Coordinate,
  FAIL_SAFE_COORDINATES,
  type LngLat,
  type LocationFeature,
  type StyleURL,
} from '@/features/map/types';
import { NoticeMapLayerOrchestrator } from '@/features/notices/components/map/NoticeMapLayerOrchestrator';
import type { Notice } from '@/features/notices/types';
import { map } from '@/platform/map';
import type { MapHandle } from '@/platform/map/types';
import { AirspaceCheckOverlay } from './AirspaceCheckOverlay';

type Props = {
  mapViewStyle: StyleURL;
  /** Where the camera starts. Later changes have no effect. */
  initialSpot?: Coordinate | null;
  locationFeatures: LocationFeature[];
  notices?: Notice[];
  /** The jurisdiction at the centre of the map. The parent keeps it for its layer panel. */
  mapboxCameraJurisdictionId: number | null;
  updateMapboxCameraJurisdictionId: (id: number | null) => void;
  mapLayerOnPressInfoLayer?: (info: MapLayersInfo) => void;
  showAirspaceCheck?: boolean;
};

const ZOOM = 15;
const FRAME_MARGIN = 100;
const COMPASS = { corner: 'bottomRight', margins: { x: responsiveWidth(2.5), y: responsiveHeight(2) } } as const;

/** The map behind a mission's screen: its location, its notices and the organisation's layers. Fills its parent. */
export const MapView = ({
  mapViewStyle,
  initialSpot,
  locationFeatures,
  notices = EMPTY_LIST,
  showAirspaceCheck = true,
  ...host
}: Props) => {
  useMapStyle();
  const handle = useRef<MapHandle>(null);
  const parameters = useSelector(getAirspaceCheckParameters);
  const [start] = useState({ center: coordinateToPosition(initialSpot) ?? FAIL_SAFE_COORDINATES, zoom: ZOOM });
  const [centre, setCentre] = useState(start.center);
  const [pressed, setPressed] = useState<LngLat>();

  // Also report it when the map style arrives, which may be after the camera has stopped.
  const jurisdictionId = useJurisdictionAt(centre);
  const report = useEffectEvent(host.updateMapboxCameraJurisdictionId);
  useEffect(() => {
    if (jurisdictionId !== undefined) report(jurisdictionId);
  }, [jurisdictionId]);

  const features = entriesOf(locationFeatures);
  const polygons = features.filter(isPolygonLocationFeature);

  const frame = () => {
    const bounds = getFeatureBounds(features);
    if (!bounds) return;
    const [west, south, east, north] = bounds;
    // If the map were fitted to a single point, it would show only a few metres of ground.
    if (west === east && south === north) handle.current?.flyTo([west, south], ZOOM);
    else handle.current?.fit(bounds, FRAME_MARGIN, 1);
  };
  const onMapPress = (position: LngLat) => {
    setPressed(position);
    handle.current?.flyTo(position, ZOOM);
  };

  return (
    <map.MapView
      ref={handle}
      label="Mission map"
      baseStyle={mapViewStyle}
      start={start}
      compass={COMPASS}
      onReady={frame}
      onRest={({ center }) => setCentre(center)}
      onPress={onMapPress}
    >
      {showAirspaceCheck && <AirspaceCheckOverlay pressed={pressed} />}
      <LocationLayers isAlone features={features} id="mission-flight-area" markerId="mission-marker">
        <PolygonSymbolAreaLayer features={polygons} idPrefix="mission-flight-area-label" symbol={FLIGHT_AREA_LABEL} />
      </LocationLayers>
      <NoticeMapLayerOrchestrator notices={notices} id="aerowynd-notice-mapview" />
      <MapLayersView
        hasTapInfo
        mapboxCameraJurisdictionId={host.mapboxCameraJurisdictionId}
        airspaceCheckParameters={parameters}
        tapResponse={TapResponse.AirspaceChecker}
        onCustomPress={(tapped) => tapped && onMapPress(tapped.geometry.coordinates as LngLat)}
        mapLayerOnPressInfoLayer={host.mapLayerOnPressInfoLayer}
      />
    </map.MapView>
  );
};
