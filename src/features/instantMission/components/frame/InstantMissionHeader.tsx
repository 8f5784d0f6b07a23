import { useIsFocused } from '@react-navigation/native';
import { useDispatch, useSelector } from 'react-redux';
import { getInstantMissionLoading } from '@/features/asyncState/selectors';
import { HeaderButtons } from '@/features/home/components/header/HeaderButtons';
import { MissionListHeader } from '@/features/home/components/header/MissionListHeader';
import { switchToMissionList, updatePullRefreshStatus } from '@/features/missions/actions/list';
import * as list from '@/features/missions/selectors/list';
import { useBackButton } from '@/navigation/service/hooks';
import { navigate } from '@/navigation/service/navigation';
import type { RootState } from '@/store/rootState';
import { getIsRunning } from '../selectors';

const getHasBackButton = (state: RootState) =>
  !getIsRunning(state) &&
  (list.getPermissionCanPlanStandardAndInstantMission(state) || list.getCanSwitchToMissionListAndInstantMission(state));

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
  // Planners who are no pilots have the instant mission as their home screen, so the list opens above it.
  const opensListAbove = useSelector(list.getCanPlanBothButNotAPilotAndWithInstantMissionPermission);
  const leave = () => (opensListAbove ? navigate('missionList') : dispatch(switchToMissionList()));
  useBackButton(() => {
    if (!isFocused || !hasBackButton) return false;
    if (!isSaving) leave();
    return true;
  });
  return (
    <MissionListHeader
      leftPanelNode={
        <HeaderButtons
          onBack={hasBackButton ? leave : undefined}
          isBackDisabled={isSaving}
          onBellPress={onLeftDrawerOpen}
        />
      }
      onDrawerOpen={onDrawerOpen}
      refreshMissions={() => dispatch(updatePullRefreshStatus(true, true))}
    />
  );
};
