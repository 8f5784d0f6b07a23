import { difference } from 'es-toolkit';
import { type ReactNode, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useScreenStatus } from '@/components/hooks/useScreenStatus';
import { Carousel } from '@/components/panels/Carousel';
import { CarouselCard } from '@/components/panels/CarouselCard';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { moderateScale } from '@/core/sizes';
import { getMissionDetailsLoadingNotams } from '@/features/asyncState/selectors';
import { MissionDocumentationView } from '@/features/documentation/components/lists/MissionDocumentationView';
import { getUpdatingGenericCredentialsStatus } from '@/features/login/selectors';
import { MaintenanceView } from '@/features/maintenance/components/MaintenanceView';
import { getCurrentMission, getSelectedOrgFeatureFlags } from '@/features/missions/selectors/list';
import { AirspaceNoticesView } from '@/features/notices/components/AirspaceNoticesView';
import { keyboard } from '@/platform/keyboard';
import { KeyboardAwareScrollView } from '@/platform/keyboard/KeyboardAwareScrollView';
import { type PanelTitle, validatedPanels } from '../../rules/panels';
import { ApprovalsPanel } from './ApprovalsPanel';
import { AuthorityListView } from './AuthorityListView';
import { CrewNotesView, DetailsView } from './DetailsView';
import { MissionCommunicationsView } from './MissionCommunicationsView';

/** All information about the open mission, as cards to swipe through. Fills its parent. */
export const AccordionView = ({ stepThemeColor }: { stepThemeColor: string }) => {
  const mission = useSelector(getCurrentMission);
  const featureFlags = useSelector(getSelectedOrgFeatureFlags);
  const loadingNotams = useSelector(getMissionDetailsLoadingNotams);
  const updatingGenericCredentials = useSelector(getUpdatingGenericCredentialsStatus);
  const { deviceLandscape } = useScreenStatus();
  const page = useRef<ScrollView>(null);
  // The title instead of the index, as a sync may add a card before the one that is shown.
  const [shown, setShown] = useState<PanelTitle>();
  // The cards that were in the middle or beside it. The others are empty, as a card may have hundreds of rows.
  const [reached, setReached] = useState<PanelTitle[]>([]);
  if (!mission) return null;

  const titles = validatedPanels(mission, featureFlags);
  const index = shown ? Math.max(titles.indexOf(shown), 0) : 0;
  const near = difference(titles.slice(Math.max(index - 1, 0), index + 2), reached);
  if (near.length > 0) setReached([...reached, ...near]);
  const contents: Record<PanelTitle, ReactNode> = {
    'Airspace Notices': <AirspaceNoticesView />,
    'Mission Details': <DetailsView mission={mission} />,
    Authorities: <AuthorityListView mission={mission} />,
    'Mission Approval': <ApprovalsPanel mission={mission} stepThemeColor={stepThemeColor} />,
    'Mission Notes': <CrewNotesView mission={mission} />,
    'Mission Comms': <MissionCommunicationsView missionDiscussions={mission.discussions} themeColor={stepThemeColor} />,
    'Mission Documentation': <MissionDocumentationView stepThemeColor={stepThemeColor} />,
    Maintenance: <MaintenanceView missionId={mission.id} />,
  };
  const show = (next: number) => {
    setShown(titles[next]);
    page.current?.scrollTo({ y: 0 }); // otherwise a short card could be out of sight
  };

  return (
    <View style={styles.view}>
      <KeyboardAwareScrollView ref={page} onScrollBeginDrag={keyboard.dismiss} style={styles.page}>
        <Carousel index={index} onIndexChange={show} cardShare={0.86}>
          {titles.map((title) => (
            <View key={title} style={styles.place}>
              <CarouselCard
                header={title}
                headerBackgroundColor={stepThemeColor}
                headerStyle={title === 'Airspace Notices' ? styles.wideTab : deviceLandscape && styles.narrowTab}
              >
                <View style={styles.content}>{reached.includes(title) && contents[title]}</View>
              </CarouselCard>
            </View>
          ))}
        </Carousel>
      </KeyboardAwareScrollView>
      {(loadingNotams || updatingGenericCredentials) && (
        <LoadingScreen icon="flag" statusColor={stepThemeColor} text={loadingNotams ? 'Loading...' : 'Updating...'} />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  view: { flex: 1, width: '100%' },
  page: { marginTop: moderateScale(20) },
  place: { paddingHorizontal: moderateScale(5), paddingBottom: moderateScale(20) },
  wideTab: { width: '80%' },
  narrowTab: { width: '70%' },
  content: { paddingBottom: moderateScale(6) },
});
