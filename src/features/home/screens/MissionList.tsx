import { type NavigationProp, type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { Fragment, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { appColors } from '@/core/palette';
import { postPreferencesOnboarding, writeLoginUser } from '@/features/login/actions';
import { getAuthUser, getLoginUserOnboardingDone } from '@/features/login/selectors';
import { refreshMissions } from '@/features/missions/actions/list';
import { FlightLogUploading } from '@/features/organisations/components/FlightLogUploading';
import { goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { backButton } from '@/platform/backButton';
import { splash } from '@/platform/splash';
import type { RootState } from '@/store/rootState';
import { AirspaceCheckFab } from '../components/AirspaceCheckFab';
import { HeaderButtons } from '../components/header/HeaderButtons';
import { MissionListHeader } from '../components/header/MissionListHeader';
import { MissionListBody } from '../components/list/MissionListBody';
import { MissionListDialogs } from '../components/MissionListDialogs';
import { UserFamiliarisation } from '../components/UserFamiliarisation';
import { useHomeDrawers } from '../components/useHomeDrawers';
import { useNews } from '../components/useNews';
import { enterMissionList } from '../service/enterMissionList';
import { openMission } from '../service/openMission';
import { planNewMission } from '../service/planNewMission';

/** The home screen of users who fly planned missions. Instant missions have a home screen of their own. */
export const MissionList = () => {
  const store = useStore<RootState>();
  const navigation = useNavigation<NavigationProp<MainStackParams>>();
  const { name, params } = useRoute<RouteProp<MainStackParams, 'home' | 'missionList'>>();
  const isFocused = useIsFocused();
  const [userFamiliarisationDone, setUserFamiliarisationDone] = useState(() =>
    getLoginUserOnboardingDone(store.getState()),
  );
  const [hasBeenInFront, setHasBeenInFront] = useState(isFocused);
  const { isDrawerOpen, onDrawerOpen, onLeftDrawerOpen, onDrawerClose, drawers } = useHomeDrawers(params?.openedAt);
  const [originalMissionId, setOriginalMissionId] = useState<number>();

  const enter = useEffectEvent(() => {
    setOriginalMissionId(undefined);
    const openScreens = navigation.getState().routes.map(({ name }) => name);
    enterMissionList(store, openScreens, params?.isFromAirspaceCheck);
    splash.hide().catch(() => {});
  });
  useEffect(() => enter(), [params?.openedAt]);

  useNews(isFocused);

  const onBack = useEffectEvent(() => {
    if (isDrawerOpen) onDrawerClose();
    else goBack();
    return true;
  });
  useEffect(() => (isFocused ? backButton.watch(onBack) : undefined), [isFocused]);

  const onUserFamiliarisationDone = () => {
    setUserFamiliarisationDone(true);
    const user = getAuthUser(store.getState());
    if (user) store.dispatch(writeLoginUser(user.id, true));
    store.dispatch(postPreferencesOnboarding());
  };

  // After a start or a sign-in, another screen may cover this one. Render nothing until it first comes to the front.
  if (isFocused && !hasBeenInFront) {
    setHasBeenInFront(true);
    setUserFamiliarisationDone(getLoginUserOnboardingDone(store.getState()));
  }
  if (!hasBeenInFront) return null;

  if (!userFamiliarisationDone)
    return (
      <Container imageBackground>
        <UserFamiliarisation onUserFamiliarisationDone={onUserFamiliarisationDone} />
      </Container>
    );

  return (
    <Container safeAreaBottomColor={appColors.defaultBackgroundColor}>
      <View style={styles.main}>
        <MissionListHeader
          leftPanelNode={
            <HeaderButtons onBack={name === 'missionList' ? goBack : undefined} onBellPress={onLeftDrawerOpen} />
          }
          onDrawerOpen={onDrawerOpen}
          refreshMissions={() => store.dispatch(refreshMissions())}
        />
        <FlightLogUploading />
        <View style={styles.body}>
          <MissionListBody
            onPressItem={(entry) => openMission(store, entry, setOriginalMissionId)}
            onNewMissionPress={() => planNewMission(store)}
          />
        </View>
        {/* The new key restarts the button's tooltip each time the user returns to this screen. */}
        <AirspaceCheckFab key={isFocused ? 'in front' : 'covered'} />
      </View>
      <MissionListDialogs originalMissionId={originalMissionId} onDone={() => setOriginalMissionId(undefined)} />
      {/* The new key resets the menu to its first page each time the user returns. */}
      <Fragment key={params?.openedAt}>{drawers}</Fragment>
    </Container>
  );
};

const styles = StyleSheet.create({
  main: { flex: 1, backgroundColor: appColors.defaultBackgroundColor },
  body: { flex: 1 },
});
