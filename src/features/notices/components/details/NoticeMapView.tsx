import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { moderateScale } from '@/core/sizes';
import type { MapLayersInfo } from '@/features/airspace/types';
import { renderMapLayerFeatures } from '@/features/map/components/info/featureInfo';
import { LineStringLayer } from '@/features/map/components/layers/LineStringLayer';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { MarkerLayer } from '@/features/map/components/layers/MarkerLayer';
import { OffsetLineLayer } from '@/features/map/components/layers/OffsetLineLayer';
import { PolygonSymbolAreaLayer } from '@/features/map/components/layers/PolygonAreaLayer';
import { AvatarLocation } from '@/features/map/components/position/AvatarLocation';
import { useMapStyle } from '@/features/map/components/useMapStyle';
import { getFeatureBounds } from '@/features/map/rules/bounds';
import { withStableLayerIds } from '@/features/map/rules/layerIds';
import * as kinds from '@/features/map/rules/locationFeatures';
import { locationFeaturesToMakers } from '@/features/map/rules/mapFeatures';
import { entriesOf } from '@/features/map/rules/mapStyle';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';
import { type LngLat, type LocationFeature, StyleURL } from '@/features/map/types';
import { map } from '@/platform/map';
import type { MapHandle } from '@/platform/map/types';
import type { Notice } from '../../types';
import { NoticeMapLayerOrchestrator } from '../map/NoticeMapLayerOrchestrator';

type Props = { notice: Notice; centre: LngLat; missionFeatures?: LocationFeature[] };

/** Whose layers this map draws, wherever the notice lies. */
const JURISDICTION_ID = 1;

/** A notice's areas over those of the open mission. */
export const NoticeMapView = ({ notice, centre, missionFeatures }: Props) => {
  useMapStyle();
  const handle = useRef<MapHandle>(null);
  const { isLandscape } = useWindow();
  const mapDataLayers = useSelector(getMapDataLayers);
  const [tapped, setTapped] = useState<MapLayersInfo>();
  const features = entriesOf(missionFeatures);
  const markers = locationFeaturesToMakers(features.filter(kinds.isMarkerLocationFeature));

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
        <PolygonSymbolAreaLayer
          features={features.filter(kinds.isPolygonLocationFeature)}
          idPrefix="notice-mission-area"
        />
        <MarkerLayer viewOnly features={withStableLayerIds(markers, 'notice-mission-marker')} />
        <LineStringLayer features={features.filter(kinds.isLineLocationFeature)} />
        <OffsetLineLayer features={features.filter(kinds.isCollectionLocationFeature)} />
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
