import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { useStore } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { useForeground } from '@/components/hooks/useForeground';
import { appColors } from '@/core/palette';
import * as flags from '@/features/asyncState/actions';
import { checkDeviceConnection, checkUserPostLogin } from '@/features/device/actions';
import { getNetworkConnected } from '@/features/device/selectors';
import { requestLocationPermissions } from '@/features/device/service/locationPermissions';
import { useHomeDrawers } from '@/features/home/components/useHomeDrawers';
import { useNews } from '@/features/home/components/useNews';
import { checkSignIn } from '@/features/home/service/enterMissionList';
import { FlightLogUploading } from '@/features/organisations/components/FlightLogUploading';
import { backButton } from '@/platform/backButton';
import { splash } from '@/platform/splash';
import type { RootState } from '@/store/rootState';
import * as actions from '../actions';
import { InstantMissionLoadingSection, InstantMissionStateBanner } from '../components/frame/banners';
import { InstantMissionHeader } from '../components/frame/InstantMissionHeader';
import { InstantMissionModals } from '../components/frame/InstantMissionModals';
import { InstantMissionView } from '../components/frame/InstantMissionView';
import { useFreshPlan } from '../components/frame/useFreshPlan';
import { useInstantQuestions } from '../components/frame/useInstantQuestions';
import { useRunningSelected } from '../components/frame/useRunningSelected';
import { shared } from '../components/styles';

/** Starts the airspace checks, which go on until the screen is closed, even while a form covers it. */
const useLifecycle = () => {
  const store = useStore<RootState>();
  useEffect(() => {
    checkSignIn(store);
    splash.hide().catch(() => {});
    store.dispatch(checkDeviceConnection(getNetworkConnected(store.getState())));
    store.dispatch(checkUserPostLogin());
    store.dispatch(flags.stopMissionResultsBackupLoading());
    requestLocationPermissions({ automatic: true });
    store.dispatch(actions.initInstantMissionScreen());
    store.dispatch(actions.instantMissionStartAirspaceChecker());
    return () => void store.dispatch(actions.instantMissionStopAirspaceChecker());
  }, [store]);

  useForeground(() => {
    store.dispatch(flags.stopInstantMissionLoading());
    store.dispatch(flags.stopOrgDetailsLoading());
    store.dispatch(flags.stopMissionResultsBackupLoading());
    store.dispatch(flags.stopInstantMissionAirspaceCheckLoading());
    store.dispatch(actions.refreshInstantMissionAirspaceCheck({ isBackground: true }));
  });
};

const Screen = ({ returns }: { returns: number }) => {
  const { isDrawerOpen, onDrawerOpen, onLeftDrawerOpen, onDrawerClose, drawers } = useHomeDrawers();
  const onBack = useEffectEvent(() => {
    onDrawerClose();
    return true;
  });
  useEffect(() => (isDrawerOpen ? backButton.watch(onBack) : undefined), [isDrawerOpen]);

  return (
    <Container safeAreaBottomColor={appColors.defaultBackgroundColor}>
      <InstantMissionHeader onDrawerOpen={onDrawerOpen} onLeftDrawerOpen={onLeftDrawerOpen} />
      <InstantMissionStateBanner />
      <FlightLogUploading />
      <View style={shared.fill}>
        <InstantMissionView returns={returns} />
        <InstantMissionLoadingSection />
      </View>
      <InstantMissionModals />
      {drawers}
    </Container>
  );
};

/** The home screen for instant missions. Stays empty until it is first in front, for example after a sign-in. */
export const InstantMission = () => {
  useLifecycle();
  const isFocused = useIsFocused();
  useRunningSelected(isFocused);
  useFreshPlan(isFocused);
  useInstantQuestions(isFocused);
  useNews(isFocused);
  const [seen, setSeen] = useState({ isFocused: false, returns: 0 });
  if (isFocused !== seen.isFocused) setSeen({ isFocused, returns: seen.returns + Number(isFocused) });
  return seen.returns > 0 ? <Screen returns={seen.returns} /> : null;
};
