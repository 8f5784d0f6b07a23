import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { getDeviceHasNotch } from '@/features/device/selectors';
import { updateMapRenderKey } from '@/features/map/actions';
import { MapDateTimeLayer } from '@/features/map/components/controls/MapDateTimeLayer';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { AvatarLocation } from '@/features/map/components/position/AvatarLocation';
import { useJurisdictionAt } from '@/features/map/components/useJurisdictionAt';
import { getMapViewStyle } from '@/features/map/selectors/mapStyle';
import { type LngLat, NoticeLayerStatus } from '@/features/map/types';
import { NoticeLayerStatusBanner } from '@/features/notices/components/map/NoticeLayerStatusBanner';
import { NoticeMapLayerOrchestrator } from '@/features/notices/components/map/NoticeMapLayerOrchestrator';
import { useNoticesOfVisibleArea } from '@/features/notices/components/map/useNoticesOfVisibleArea';
import { getNoticeListForAirspaceCheck } from '@/features/notices/selectors';
import { map } from '@/platform/map';
import {
  fetchJurisdiction,
  fetchValidDatasets,
  updateAirspaceCheckSettingRadius,
  updateAirspaceCheckSettingTime,
  updateAirspaceFeatures,
  updateMapLayersInfo,
} from '../../actions';
import { windowFromNow } from '../../rules/card/timeWindow';
import { featuresAround } from '../../rules/circleFeatures';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckResult,
  getAirspaceNearbyFeatures,
  getAirspaceQueryFeatures,
  getMapLayersInfo,
} from '../../selectors';
import { DefaultAirspaceCheckRadiusInMeter, FlightStatus, TapResponse } from '../../types';
import { AirspaceCheckLoadingIndicator } from '../AirspaceCheckLoadingIndicator';
import { AirspaceFeaturesMapLayer } from '../AirspaceFeaturesMapLayer';
import { AirspaceResultCard } from '../card/AirspaceResultCard';
import { NotificationsDrawer } from '../drawer/NotificationsDrawer';
import { AirspaceDisclaimerModal } from './AirspaceDisclaimerModal';
import { AirspaceMapControlLayer } from './AirspaceMapControlLayer';
import { CheckFailedBanner } from './CheckFailedBanner';
import { AirspaceMissionDataLoadingIndicator, NavigatingToMissionList, WaitingForGps } from './overlays';
import { useAirspaceCamera } from './useAirspaceCamera';
import { useAirspacePanels } from './useAirspacePanels';

export const AirspaceContent = ({ onNavBack }: { onNavBack: () => void }) => {
  const dispatch = useDispatch();
  const { height } = useWindow();
  const hasNotch = useSelector(getDeviceHasNotch);
  const mapViewStyle = useSelector(getMapViewStyle);
  const parameters = useSelector(getAirspaceCheckParameters);
  const result = useSelector(getAirspaceCheckResult);
  const queryFeatures = useSelector(getAirspaceQueryFeatures);
  const nearbyFeatures = useSelector(getAirspaceNearbyFeatures);
  const layersInfo = useSelector(getMapLayersInfo);
  const { notices } = useSelector(getNoticeListForAirspaceCheck);
  const panels = useAirspacePanels();
  const { handle, start, isCentred, flyTo } = useAirspaceCamera();
  const showNoticesOf = useNoticesOfVisibleArea();
  const [centre, setCentre] = useState(start.center);
  const [noticeLayerStatus, setNoticeLayerStatus] = useState(NoticeLayerStatus.EMPTY);
  const [isNavigating, setIsNavigating] = useState(false);
  const cameraJurisdictionId = useJurisdictionAt(centre) ?? null;

  useEffect(() => {
    dispatch(updateMapLayersInfo());
  }, [dispatch]);

  const checkAt = (position: LngLat, isOnLayer = false) => {
    if (!isOnLayer) dispatch(updateMapLayersInfo());
    const features = featuresAround(position, parameters);
    dispatch(updateAirspaceFeatures(features.queryFeatures, features.nearbyFeatures));
    // The last check may have been for a plan's area without a radius.
    if (parameters?.radius === null) dispatch(updateAirspaceCheckSettingRadius(DefaultAirspaceCheckRadiusInMeter));
    if (parameters?.duration) {
      const { startTime, endTime } = windowFromNow(parameters.duration);
      dispatch(updateAirspaceCheckSettingTime(startTime, endTime, parameters.duration));
    }
    dispatch(fetchValidDatasets());
    dispatch(fetchJurisdiction(features.queryFeatures));
  };
  /** A tap on a data layer calls this twice. Both calls see the same open panels, so such a tap only closes them. */
  const onMapPress = (position?: LngLat, isOnLayer = false) => {
    const { areLayersOpen, areStylesOpen, isCardOpen, isDrawerOpen } = panels;
    if (!(areLayersOpen || areStylesOpen || isCardOpen || isDrawerOpen)) {
      if (position) checkAt(position, isOnLayer);
      return;
    }
    // The layer has already stored the tapped features. Restore the old ones, because the checkpoint does not move.
    if (isOnLayer) dispatch(updateMapLayersInfo(layersInfo));
    if (areLayersOpen) return;
    if (areStylesOpen) panels.setStylesOpen(false);
    else {
      panels.setCardOpen(false);
      panels.setDrawerOpen(false);
    }
  };

  return (
    <View style={styles.fill}>
      <View style={[styles.fill, panels.isCardOpen && styles.beneathCard]}>
        <map.MapView
          ref={handle}
          label="Airspace map"
          baseStyle={mapViewStyle}
          start={start}
          compass={{ corner: 'bottomRight' }}
          canPan={!panels.isCardOpen && !panels.isDrawerOpen}
          onReady={() => dispatch(updateMapRenderKey())}
          onRest={({ center, bounds }) => {
            setCentre(center);
            showNoticesOf(bounds);
          }}
          onPress={(position) => onMapPress(position)}
        >
          <AirspaceFeaturesMapLayer
            queryFeatures={queryFeatures}
            nearbyFeatures={nearbyFeatures}
            airspaceCheckParameters={parameters}
          />
          <NoticeMapLayerOrchestrator
            notices={notices}
            id="aerowynd-notice-airspace"
            onStatusChange={setNoticeLayerStatus}
          />
          <AvatarLocation />
          <MapLayersView
            mapboxCameraJurisdictionId={cameraJurisdictionId}
            airspaceCheckParameters={parameters}
            tapResponse={TapResponse.AirspaceChecker}
            onCustomPress={(tapped) => onMapPress(tapped?.geometry.coordinates as LngLat | undefined, true)}
          />
        </map.MapView>
      </View>
      <WaitingForGps isCentred={isCentred} />
      <MapDateTimeLayer dateTime={parameters?.startTime} />
      <CheckFailedBanner />
      <AirspaceMapControlLayer
        panels={panels}
        cameraJurisdictionId={cameraJurisdictionId}
        onNavBack={onNavBack}
        onNavToMissionListView={() => setIsNavigating(true)}
        updateMapCenter={flyTo}
        onPlacePicked={(position) => {
          flyTo(position);
          checkAt(position);
        }}
      />
      <NoticeLayerStatusBanner status={noticeLayerStatus} />
      {panels.isCardOpen && (
        <View
          pointerEvents="box-none"
          style={[styles.card, { top: height * 0.05, height: height * (hasNotch ? 0.8 : 0.9) }]}
        >
          <AirspaceResultCard
            isUnsupported={!result || result.flightStatus === FlightStatus.NA}
            onToggleAirspaceInfoButton={panels.setCardOpen}
          />
        </View>
      )}
      {panels.isDrawerOpen && <NotificationsDrawer onClose={() => panels.setDrawerOpen(false)} />}
      <AirspaceCheckLoadingIndicator />
      <AirspaceMissionDataLoadingIndicator />
      {isNavigating && <NavigatingToMissionList onNavBack={onNavBack} />}
      <AirspaceDisclaimerModal />
    </View>
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  beneathCard: { opacity: 0.4 },
  card: { position: 'absolute', left: '5%', width: '90%', maxHeight: '92%', zIndex: 5 },
});
