import { type RouteProp, useRoute } from '@react-navigation/native';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { appColors } from '@/core/palette';
import { getIsSwitchingMissionType } from '@/features/asyncState/selectors';
import { MissionList } from '@/features/home/screens/MissionList';
import { InstantMission } from '@/features/instantMission/screens/InstantMission';
import { getFlownMissionKind } from '@/features/instantMission/selectors';
import {
  getIsForInstantMission,
  getPermissionCanPlanStandardAndInstantMission,
  getPermissionIsForInstantMission,
  getSelectedOrgIsPilotRole,
} from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import type { MainStackParams } from './service/routes';

/**
 * Whether the home screen offers instant missions instead of the list. Pilots who may use both choose; for all others
 * their permissions decide.
 */
const getMayShowInstantMission = (state: RootState): boolean => {
  const mayFlyInstantly = getPermissionIsForInstantMission(state);
  if (!getSelectedOrgIsPilotRole(state)) return mayFlyInstantly;
  const hasChoice = mayFlyInstantly || getPermissionCanPlanStandardAndInstantMission(state);
  return hasChoice && getIsForInstantMission(state);
};

const getShowsInstantMission = (state: RootState): boolean => {
  const flown = getFlownMissionKind(state);
  return flown ? flown === 'instant' : getMayShowInstantMission(state);
};

const HomeLoadingScreen = () => (
  <View style={styles.loading}>
    <ActivityIndicator size="large" color={appColors.continueBlue} accessibilityLabel="Loading" />
  </View>
);

export const Home = () => {
  const { params } = useRoute<RouteProp<MainStackParams, 'home'>>();
  const isSwitching = useSelector(getIsSwitchingMissionType);
  const showsInstantMission = useSelector(getShowsInstantMission);
  if (isSwitching) return <HomeLoadingScreen />;
  return showsInstantMission ? <InstantMission key={params?.openedAt} /> : <MissionList />;
};

const styles = StyleSheet.create({ loading: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
