import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useHasLasted } from '@/components/hooks/useHasLasted';
import { useIsSettled } from '@/components/hooks/useIsSettled';
import { commonFonts } from '@/components/styles/fonts';
import { PATIENCE } from '@/core/constants/requests';
import { moderateScale } from '@/core/sizes';
import { getInstantMissionAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import type { GeolocationState } from '@/features/device/types';
import { updatePullRefreshStatus } from '@/features/missions/actions/list';
import { getPullRefreshStatus } from '@/features/missions/selectors/list';
import { getHasPendingUploads } from '@/features/missions/selectors/pendingUploads';
import {
  getDirtyInstantMissions,
  getInstantMissionResult,
  getMissionResultsStillSyncing,
} from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { cancelInstantMission, refreshInstantMissionAirspaceCheck } from '../../actions';
import { getButtonContent } from '../../rules/screen/stepContent';
import { OutlinedButton } from '../parts';
import { getIsBusyElsewhere, getVerdictBeforeTakeOff } from '../selectors';
import { GAP, shared, THEME } from '../styles';
import { getIsMainButtonEnabled } from './mainButton';
import { useHasRecentCheck } from './useHasRecentCheck';

/**
 * Whether anything waits to be sent: a mission, even if it needs a decision about a backup, or for example a photo.
 */
const getHasUnsynced = (state: RootState) => getDirtyInstantMissions(state).length > 0 || getHasPendingUploads(state);

const RefreshButtons = () => {
  const dispatch = useDispatch();
  const isChecking = useSelector(getInstantMissionAirspaceCheckLoading);
  const isConnected = useSelector(getNetworkConnected);
  const hasUnsynced = useSelector(getHasUnsynced);
  const isRefreshing = useSelector(getPullRefreshStatus);
  const isSending = useSelector(getMissionResultsStillSyncing);
  return (
    <View style={shared.row}>
      <OutlinedButton
        title="Refresh Airspace"
        disabled={isChecking || !isConnected}
        onPress={() => dispatch(refreshInstantMissionAirspaceCheck())}
        style={[styles.second, shared.fill]}
      />
      {hasUnsynced && (
        <OutlinedButton
          title={isRefreshing ? 'Syncing...' : 'Sync Missions'}
          disabled={isRefreshing || isSending}
          onPress={() => dispatch(updatePullRefreshStatus(true, true))}
          style={[styles.second, shared.fill]}
        />
      )}
    </View>
  );
};

/** The running mission if it can be cancelled. After the landing it can only be completed. */
const getCancellable = (state: RootState) => {
  const running = getInstantMissionResult(state);
  const isFlown = running?.status === MissionStatus.DONE_FLYING || running?.status === MissionStatus.COMPLETED;
  return isFlown ? undefined : running;
};

const CancelButton = () => {
  const store = useStore<RootState>();
  const status = useSelector(getCancellable)?.status;
  const isBusyElsewhere = useSelector(getIsBusyElsewhere);
  if (!status) return null;
  const cancel = () => {
    // While the question was open, the mission may have got its server id or been landed by another device.
    const running = getCancellable(store.getState());
    if (running) store.dispatch(cancelInstantMission(running.id));
  };
  const ask = () =>
    alerts.show('Cancel Mission', 'Do you want to cancel the current mission?', [
      { text: 'No', style: 'cancel' },
      { text: 'Yes', style: 'destructive', onPress: cancel },
    ]);
  return (
    <OutlinedButton
      title={status === MissionStatus.CANCELLED ? 'Back to create mission' : 'Cancel Mission'}
      disabled={isBusyElsewhere}
      onPress={status === MissionStatus.FLYING ? ask : cancel}
      style={styles.second}
    />
  );
};

type Props = Pick<GeolocationState, 'hasValidLocation' | 'coordinate'>;

export const InstantMissionButtonSection = ({ hasValidLocation, coordinate }: Props) => {
  const dispatch = useDispatch();
  const running = useSelector(getInstantMissionResult);
  const hasRecentCheck = useHasRecentCheck(coordinate);
  const isCheckLate = useHasLasted(useSelector(getInstantMissionAirspaceCheckLoading), PATIENCE);
  const isEnabled = useSelector((state: RootState) =>
    getIsMainButtonEnabled(state, { hasValidLocation, hasRecentCheck, isCheckLate }),
  );
  const { name, action } = getButtonContent(running);
  const verdict = useSelector(getVerdictBeforeTakeOff);
  // A tap counts only after the button and the verdict have been visible for a moment. This stops the second tap of a
  // double tap, and a tap that was meant for the screen as it was before the verdict.
  const isSettled = useIsSettled(`${name} ${verdict} ${isEnabled}`);
  return (
    <View pointerEvents={isSettled ? 'auto' : 'none'} style={styles.section}>
      {running ? <CancelButton /> : <RefreshButtons />}
      <Button
        title={name}
        color={THEME}
        titleStyle={commonFonts.textBoldDp18White}
        disabled={!isEnabled}
        onPress={() => dispatch(action)}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  // The gap keeps gloved fingers off "Cancel Mission", which asks nothing before the flight.
  section: { gap: moderateScale(14), padding: GAP },
  second: { height: moderateScale(46) },
});
