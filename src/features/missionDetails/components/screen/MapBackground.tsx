import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { EMPTY_LIST } from '@/core/selecting';
import type { MapLayersInfo } from '@/features/airspace/types';
import { FullMapViewButtons } from '@/features/map/components/controls/FullMapViewButtons';
import { MapDateTimeLayer } from '@/features/map/components/controls/MapDateTimeLayer';
import { StyleURL } from '@/features/map/types';
import type { DisplayableMission } from '@/features/missions/types';
import { getInitialSpot, getMissionTime, getStepThemeColor } from '../../selectors';
import { MapView } from '../map/MapView';

type Props = {
  mission: DisplayableMission;
  isFullMapView: boolean;
  /** Darkens the map, so that text above it can be read. */
  isDimmed: boolean;
  onExitFullMap: () => void;
  onTapFeatures: (features: MapLayersInfo) => void;
};

export const MapBackground = ({ mission, isFullMapView, isDimmed, onExitFullMap, onTapFeatures }: Props) => {
  const initialSpot = useSelector(getInitialSpot);
  const missionTime = useSelector(getMissionTime);
  const stepThemeColor = useSelector(getStepThemeColor);
  const [mapViewStyle, setMapViewStyle] = useState(StyleURL.Street);
  const [showLayerOptions, setShowLayerOptions] = useState(false);
  const [jurisdictionId, setJurisdictionId] = useState<number | null>(null);

  return (
    <View style={StyleSheet.absoluteFill}>
      <MapView
        showAirspaceCheck={false}
        mapViewStyle={mapViewStyle}
        initialSpot={initialSpot}
        locationFeatures={mission.location?.features ?? EMPTY_LIST}
        notices={mission.missionNoticeList?.flatMap((entry) => entry?.notice ?? [])}
        mapboxCameraJurisdictionId={jurisdictionId}
        updateMapboxCameraJurisdictionId={setJurisdictionId}
        mapLayerOnPressInfoLayer={onTapFeatures}
      />
      {isDimmed && <View style={styles.shade} />}
      <FullMapViewButtons
        isVisible={isFullMapView}
        onExit={() => {
          setShowLayerOptions(false);
          onExitFullMap();
        }}
        mapViewStyle={mapViewStyle}
        setMapViewStyle={setMapViewStyle}
        showLayerOptions={isFullMapView && showLayerOptions}
        onToggleMapLayerControlPanel={() => setShowLayerOptions(!showLayerOptions)}
        mapboxCameraJurisdictionId={jurisdictionId}
        stepThemeColor={stepThemeColor}
      />
      {isFullMapView && <MapDateTimeLayer name="Mission Time" dateTime={missionTime} />}
    </View>
  );
};

const styles = StyleSheet.create({ shade: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.8)' } });
