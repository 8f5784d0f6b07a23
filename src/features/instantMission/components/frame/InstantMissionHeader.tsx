import { StyleSheet, TouchableOpacity, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BackIcon } from '@/components/icons/BackIcon';
import { appColors } from '@/core/palette';
import { MissionListHeader } from '@/features/home/components/header/MissionListHeader';
import { NotificationBell } from '@/features/home/components/header/NotificationBell';
import { switchToMissionList, updatePullRefreshStatus } from '@/features/missions/actions/list';
import * as list from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { getIsRunning } from '../selectors';

const getHasBackButton = (state: RootState) =>
  !getIsRunning(state) &&
  (list.getPermissionCanPlanStandardAndInstantMission(state) ||
    list.getCanSwitchToMissionListAndInstantMission(state)) &&
  !list.getCanPlanBothButNotAPilotAndWithInstantMissionPermission(state);

type Props = {
  onDrawerOpen: () => void;
  /** Without it there is no bell. */
  onLeftDrawerOpen?: () => void;
};

export const InstantMissionHeader = ({ onDrawerOpen, onLeftDrawerOpen }: Props) => {
  const dispatch = useDispatch();
  const hasBackButton = useSelector(getHasBackButton);
  return (
    <MissionListHeader
      leftPanelNode={
        <View style={styles.buttons}>
          {hasBackButton && (
            <TouchableOpacity
              accessibilityRole="button"
              accessibilityLabel="Back"
              onPress={() => dispatch(switchToMissionList())}
              style={styles.back}
            >
              <BackIcon color={appColors.gray1} />
            </TouchableOpacity>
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
