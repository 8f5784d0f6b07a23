import { useIsFocused } from '@react-navigation/native';
import { use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useDispatch, useSelector } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import { SIDE_MENU_OPENING } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { MapLayersInfo } from '@/features/airspace/types';
import { ConnectedSideMenuPanel } from '@/features/home/components/menu/ConnectedSideMenuPanel';
import { SideDrawer } from '@/features/home/components/SideDrawer';
import { UnsentReportButton } from '@/features/incidentReports/components/UnsentReportButton';
import { updateMissionViewMode } from '@/features/missions/actions/run';
import {
  getCurrentMissionResultsRenderKey,
  getCurrentMissionSubStep,
} from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { MissionSteps } from '@/features/missionWorkflow/components/MissionSteps';
import { DisplayState } from '@/features/missionWorkflow/types';
import { isFlightRecordStep } from '@/features/sortie/rules/flightRecordStep';
import { useBackButton } from '@/navigation/service/hooks';
import { backToMissionList } from '@/navigation/service/navigation';
import { AccordionView } from '../components/cards/AccordionView';
import { MapBackground } from '../components/screen/MapBackground';
import { MapInfoCard } from '../components/screen/MapInfoCard';
import { MissionBar } from '../components/screen/MissionBar';
import { ConfirmationDialog, MissionDialogs } from '../components/screen/MissionDialogs';
import { MissionOverview } from '../components/screen/MissionOverview';
import { useFullMap } from '../components/screen/useFullMap';
import { useOpenMission } from '../components/screen/useOpenMission';
import { useStepHandlers } from '../components/screen/useStepHandlers';
import { getCanRunMission, getStepThemeColor } from '../selectors';

const { black } = appColors;

/** The screen of the current mission: its map and, above it, the workflow's steps or the documentation. */
export const MissionDetails = () => {
  const dispatch = useDispatch();
  const { mixpanel } = use(MixpanelContext);
  const isFocused = useIsFocused();
  const { isLandscape } = useWindow();
  const mission = useSelector(getCurrentMission);
  const canRun = useSelector(getCanRunMission);
  const renderKey = useSelector(getCurrentMissionResultsRenderKey);
  const isReviewing = isFlightRecordStep(useSelector(getCurrentMissionSubStep));
  const stepThemeColor = useSelector(getStepThemeColor);
  const isReady = useOpenMission();
  const { handlers, confirmation, closeConfirmation } = useStepHandlers();
  const [viewMode, setViewMode] = useState(DisplayState.MISSION);
  const [isDrawerOpen, setIsDrawerOpen] = useState(false);
  const fullMap = useFullMap();
  const [mapLayerFeatures, setMapLayerFeatures] = useState<MapLayersInfo>();
  const isDocsOpen = viewMode === DisplayState.DOCUMENTATION;
  const isFullMapView = fullMap.isOpen && Boolean(mission);

  useEffect(() => {
    dispatch(updateMissionViewMode(viewMode));
    // Reset the mode on leaving, as it also decides which photos an instant mission shows.
    return () => {
      if (viewMode !== DisplayState.MISSION) dispatch(updateMissionViewMode(DisplayState.MISSION));
    };
  }, [dispatch, viewMode]);

  const onToggleDocumentation = () => setViewMode(isDocsOpen ? DisplayState.MISSION : DisplayState.DOCUMENTATION);
  const backArrowHandler = () => (isDocsOpen ? onToggleDocumentation() : backToMissionList());
  const closeDrawer = () => setIsDrawerOpen(false);
  const openDrawer = () => {
    setIsDrawerOpen(true);
    genericEventLogging(mixpanel, SIDE_MENU_OPENING);
  };

  useBackButton(() => {
    if (!isFocused) return false;
    if (isDrawerOpen) closeDrawer();
    else if (mapLayerFeatures) setMapLayerFeatures(undefined);
    else if (isFullMapView) fullMap.close();
    else backArrowHandler();
    return true;
  });

  return (
    <Container statusBarColor={black} safeAreaContentColor={black} safeAreaBottomColor={black} barStyle="light-content">
      <View style={styles.fill}>
        {mission && (
          <MapBackground
            mission={mission}
            isFullMapView={isFullMapView}
            isDimmed={!isFullMapView && (isDocsOpen || isReviewing)}
            onExitFullMap={fullMap.close}
            onTapFeatures={setMapLayerFeatures}
          />
        )}
        {!isFullMapView && (
          <>
            <Animated.View style={[styles.overMap, fullMap.headerFade]}>
              <MissionBar
                title={isReviewing ? 'Flight Review' : 'Mission'}
                isDocsOpen={isDocsOpen}
                onBack={backArrowHandler}
                onOpenMenu={openDrawer}
              />
              {mission && !isDocsOpen && !isReviewing && (
                <MissionOverview
                  mission={mission}
                  onToggleDocumentation={onToggleDocumentation}
                  setFullMapView={fullMap.open}
                />
              )}
              {!isDocsOpen && (
                <UnsentReportButton style={isLandscape && !isReviewing ? styles.besideOverview : styles.ownRow} />
              )}
            </Animated.View>
            <View style={[styles.fill, styles.overMap]}>
              {mission && isDocsOpen && <AccordionView stepThemeColor={stepThemeColor} />}
              {isReady && canRun && !isDocsOpen && (
                <MissionSteps
                  key={renderKey}
                  {...handlers}
                  modalsSuppressed={!isFocused}
                  onToggleDocumentation={onToggleDocumentation}
                />
              )}
            </View>
          </>
        )}
        {mapLayerFeatures && (
          <MapInfoCard mapLayerFeatures={mapLayerFeatures} onClose={() => setMapLayerFeatures(undefined)} />
        )}
      </View>
      {/* Dialogs appear above all screens, so they wait while a form or the camera covers this one. */}
      {isFocused && confirmation && <ConfirmationDialog confirmation={confirmation} onClose={closeConfirmation} />}
      {isFocused && <MissionDialogs />}
      <SideDrawer side="right" isOpen={isDrawerOpen} onClose={closeDrawer}>
        <ConnectedSideMenuPanel disablePanelSwitch onClosePress={closeDrawer} />
      </SideDrawer>
    </Container>
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  overMap: { pointerEvents: 'box-none' },
  // In landscape, the step needs the whole height, so the button is beside the overview.
  besideOverview: { position: 'absolute', bottom: 0, right: moderateScale(64), maxWidth: '33%' },
  ownRow: { alignSelf: 'flex-start', marginHorizontal: moderateScale(10) },
});
