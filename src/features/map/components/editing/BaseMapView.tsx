import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { EMPTY_LIST } from '@/core/selecting';
import { moderateScale } from '@/core/sizes';
import { getAirspaceCheckParameters, getAirspaceInfoButton } from '@/features/airspace/selectors';
import { TapResponse } from '@/features/airspace/types';
import { NoticeLayerStatusBanner } from '@/features/notices/components/map/NoticeLayerStatusBanner';
import { NoticeMapLayerOrchestrator } from '@/features/notices/components/map/NoticeMapLayerOrchestrator';
import { useNoticesOfVisibleArea } from '@/features/notices/components/map/useNoticesOfVisibleArea';
import { getNoticesForMapDisplay } from '@/features/notices/selectors';
import { map } from '@/platform/map';
import type { MapHandle, Region } from '@/platform/map/types';
import { getMapboxMapEditMode } from '../../selectors/mapbox';
import { getMapViewStyle } from '../../selectors/mapStyle';
import { type LngLat, NoticeLayerStatus } from '../../types';
import { MapLayersView } from '../layers/MapLayersView';
import { AvatarLocation } from '../position/AvatarLocation';
import { useMapStyle } from '../useMapStyle';
import { FlightAreaEditBarBottom } from './FlightAreaEditBarBottom';
import { FlightAreaLayer } from './FlightAreaLayer';
import { LocationResultCard } from './LocationResultCard';
import { RadiusModeAsserts } from './RadiusModeAsserts';
import { useFlightAreaEditor } from './useFlightAreaEditor';
import { useLocationCamera } from './useLocationCamera';

type Props = {
  /** The id of the jurisdiction at the centre of the map. */
  mapboxCameraJurisdictionId: number | null;
  onCameraRest: (centre: LngLat) => void;
};

const COMPASS = { corner: 'bottomLeft', margins: { x: moderateScale(10), y: moderateScale(100) } } as const;

/** The planning map. It shows the draft's location and lets the user edit its flight area. */
export const BaseMapView = ({ mapboxCameraJurisdictionId, onCameraRest }: Props) => {
  useMapStyle();
  const handle = useRef<MapHandle>(null);
  const editor = useFlightAreaEditor(handle);
  const start = useLocationCamera(handle, editor);
  const showNoticesOf = useNoticesOfVisibleArea();
  const baseStyle = useSelector(getMapViewStyle);
  const mode = useSelector(getMapboxMapEditMode);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  const parameters = useSelector(getAirspaceCheckParameters);
  const notices = useSelector(getNoticesForMapDisplay)?.notices ?? EMPTY_LIST;
  const [noticeLayerStatus, setNoticeLayerStatus] = useState(NoticeLayerStatus.EMPTY);

  const onRest = (region: Region) => {
    onCameraRest(region.center);
    editor.onRest(region);
    showNoticesOf(region.bounds);
  };

  return (
    <>
      <View style={[styles.map, isCardOpen && styles.dimmed]}>
        <map.MapView
          ref={handle}
          label="Location map"
          baseStyle={baseStyle}
          start={start}
          compass={COMPASS}
          onRest={onRest}
        >
          <FlightAreaLayer features={editor.features} radius={editor.radius} />
          <NoticeMapLayerOrchestrator
            notices={notices}
            id="aerowynd-notice-basemap"
            onStatusChange={setNoticeLayerStatus}
          />
          <AvatarLocation />
          <MapLayersView
            mapboxCameraJurisdictionId={mapboxCameraJurisdictionId}
            airspaceCheckParameters={parameters}
            tapResponse={TapResponse.AirspaceChecker}
          />
        </map.MapView>
        {editor.showsPin && <RadiusModeAsserts />}
        <FlightAreaEditBarBottom onFlightAreaSave={editor.onFlightAreaSave} />
      </View>
      {/* Hidden during an edit, because the banner would cover the edit bar. */}
      {mode === 'viewOnly' && <NoticeLayerStatusBanner status={noticeLayerStatus} />}
      {isCardOpen && <LocationResultCard applyRadiusChangeToFlightArea={editor.applyRadiusChangeToFlightArea} />}
    </>
  );
};

const styles = StyleSheet.create({ map: { flex: 1 }, dimmed: { opacity: 0.4 } });
