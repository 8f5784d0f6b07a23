import { useIsFocused } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BackButton } from '@/components/buttons/BackButton';
import { appColors } from '@/core/palette';
import { getInstantMissionLoading } from '@/features/asyncState/selectors';
import { MissionListHeader } from '@/features/home/components/header/MissionListHeader';
import { NotificationBell } from '@/features/home/components/header/NotificationBell';
import { switchToMissionList, updatePullRefreshStatus } from '@/features/missions/actions/list';
import * as list from '@/features/missions/selectors/list';
import { useBackButton } from '@/navigation/service/hooks';
import type { RootState } from '@/store/rootState';
import { getIsRunning } from '../selectors';

const getHasBackButton = (state: RootState) =>
  !getIsRunning(state) &&
  (list.getPermissionCanPlanStandardAndInstantMission(state) ||
    list.getCanSwitchToMissionListAndInstantMission(state)) &&
  !list.getCanPlanBothButNotAPilotAndWithInstantMissionPermission(state);

type Props = {
  onDrawerOpen: () => void;
  /** Without it, the notification bell is hidden. */
  onLeftDrawerOpen?: () => void;
};

export const InstantMissionHeader = ({ onDrawerOpen, onLeftDrawerOpen }: Props) => {
  const dispatch = useDispatch();
  const hasBackButton = useSelector(getHasBackButton);
  // The user cannot leave while a mission is being created, because that would clear its plan.
  const isSaving = useSelector(getInstantMissionLoading);
  const isFocused = useIsFocused();
  const leave = () => dispatch(switchToMissionList());
  useBackButton(() => {
    if (!isFocused || !hasBackButton) return false;
    if (!isSaving) leave();
    return true;
  });
  return (
    <MissionListHeader
      leftPanelNode={
        <View style={styles.buttons}>
          {hasBackButton && (
            <BackButton fades color={appColors.gray1} disabled={isSaving} onPress={leave} style={styles.back} />
          )}
          {onLeftDrawerOpen && <NotificationBell onPress={onLeftDrawerOpen} />}
        </View>
      }
      onDrawerOpen={onDrawerOpen}
      refreshMissions={() => dispatch(updatePullRefreshStatus(true, true))}
    />
  );
};

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignItems: 'center' },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
