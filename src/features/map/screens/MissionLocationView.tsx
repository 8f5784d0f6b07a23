import { type RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAirspaceInfoButton } from '@/features/airspace/selectors';
import { saveChangedLocation } from '@/features/planMission/components/fields/location/locationEdits';
import { getNewMissionDetails } from '@/features/planMission/selectors';
import { useBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import type { ScreenParams } from '@/navigation/service/routes';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { MapDateTimeLayer } from '../components/controls/MapDateTimeLayer';
import { MapLayerControlPanel } from '../components/controls/MapLayerControlPanel';
import { MapViewNavigationBar } from '../components/controls/MapViewNavigationBar';
import { BaseMapView } from '../components/editing/BaseMapView';
import { LocationControls } from '../components/editing/LocationControls';
import { useJurisdictionAt } from '../components/useJurisdictionAt';
import { getMapboxMapEditMode } from '../selectors/mapbox';
import { getMapLayerControlPanelVisibility } from '../selectors/mapStyle';
import type { LngLat } from '../types';

const ALERT_DELAY = 100;
const { black, continueBlue } = appColors;

/** The location of the mission that is being planned. */
export const MissionLocationView = () => {
  const store = useStore<RootState>();
  const { params } = useRoute<RouteProp<ScreenParams, 'missionLocation'>>();
  const mode = useSelector(getMapboxMapEditMode);
  const isCardOpen = useSelector(getAirspaceInfoButton);
  const showsLayers = useSelector(getMapLayerControlPanelVisibility);
  const { missionDate } = useSelector(getNewMissionDetails);
  const [centre, setCentre] = useState<LngLat>();
  const jurisdictionId = useJurisdictionAt(centre) ?? null;

  const backArrowHandler = () => {
    if (mode !== 'viewOnly') {
      setTimeout(() => alerts.show('Flight Area is under editing', 'Please save or exit first'), ALERT_DELAY);
      return true;
    }
    if (typeof params?.callback === 'function') params.callback();
    // After a restart of the app, the route is restored without its callback.
    else if (params?.previousRouteName === 'planMission') saveChangedLocation(store);
    goBack();
    return true;
  };
  useBackButton(backArrowHandler);

  return (
    <Container statusBarColor={black} barStyle="light-content" safeAreaContentColor={black} safeAreaBottomColor={black}>
      <View style={styles.screen}>
        <BaseMapView mapboxCameraJurisdictionId={jurisdictionId} onCameraRest={setCentre} />
        <MapViewNavigationBar
          organisationAvatar
          hidden={isCardOpen}
          headerText={mode === 'radius' ? 'Radius' : 'Location'}
          onNavBack={backArrowHandler}
        />
        <LocationControls hasLayers={jurisdictionId !== null} />
        <MapLayerControlPanel
          showLayerOptions={showsLayers && !isCardOpen}
          jurisdictionId={jurisdictionId}
          stepThemeColor={continueBlue}
          style={styles.layers}
        />
        <MapDateTimeLayer dateTime={missionDate} />
      </View>
    </Container>
  );
};

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: appColors.white },
  layers: { right: moderateScale(80) },
});
