import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { entriesOf } from '@/core/general';
import { moderateScale } from '@/core/sizes';
import type { MapLayersInfo } from '@/features/airspace/types';
import { renderMapLayerFeatures } from '@/features/map/components/info/featureInfo';
import { LocationLayers } from '@/features/map/components/layers/LocationLayers';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { AvatarLocation } from '@/features/map/components/position/AvatarLocation';
import { useMapStyle } from '@/features/map/components/useMapStyle';
import { getFeatureBounds } from '@/features/map/rules/bounds';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';
import { type LngLat, type LocationFeature, StyleURL } from '@/features/map/types';
import { map } from '@/platform/map';
import type { MapHandle } from '@/platform/map/types';
import type { Notice } from '../../types';
import { NoticeMapLayerOrchestrator } from '../map/NoticeMapLayerOrchestrator';

type Props = { notice: Notice; centre: LngLat; missionFeatures?: LocationFeature[] };

/** The map always shows this jurisdiction's layers, even if the notice lies in another one. */
const JURISDICTION_ID = 1;

/** A map of a notice's areas, drawn over those of the open mission. */
export const NoticeMapView = ({ notice, centre, missionFeatures }: Props) => {
  useMapStyle();
  const handle = useRef<MapHandle>(null);
  const { isLandscape } = useWindow();
  const mapDataLayers = useSelector(getMapDataLayers);
  const [tapped, setTapped] = useState<MapLayersInfo>();
  const features = entriesOf(missionFeatures);

  const frameAreas = () => {
    const bounds = getFeatureBounds(
      entriesOf(notice.location).filter(({ geometry }) => ['Polygon', 'MultiPolygon'].includes(geometry?.type)),
    );
    if (bounds) handle.current?.fit(bounds, 30, 500);
  };

  return (
    <>
      <map.MapView
        ref={handle}
        label="Notice map"
        baseStyle={StyleURL.Street}
        start={{ center: centre, zoom: 13 }}
        onReady={frameAreas}
        onPress={() => setTapped(undefined)}
      >
        <LocationLayers isAlone features={features} id="notice-mission-area" markerId="notice-mission-marker" />
        <NoticeMapLayerOrchestrator notices={[notice]} id="aerowynd-notice-details" />
        <AvatarLocation />
        <MapLayersView mapboxCameraJurisdictionId={JURISDICTION_ID} hasTapInfo mapLayerOnPressInfoLayer={setTapped} />
      </map.MapView>
      {tapped && (
        <View style={styles.info}>
          {renderMapLayerFeatures({ mapDataLayers, mapLayerFeatures: tapped, isLandscape })}
        </View>
      )}
    </>
  );
};

const styles = StyleSheet.create({
  info: { position: 'absolute', top: moderateScale(10), alignSelf: 'center', maxHeight: '50%' },
});
