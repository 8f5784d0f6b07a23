import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { getNetworkConnected } from '@/features/device/selectors';
import { getFlightLogsRequireUploading } from '@/features/flightLogs/selectors';
import { getMissionById, getMissionListStatus } from '@/features/missions/selectors/list';
import { getDirtyMissions } from '@/features/missions/selectors/results';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import type { RootState } from '@/store/rootState';
import { describeUnsynced } from '../../rules/unsyncedData';
import { CloudOffline } from '../CloudOffline';

const Notice = ({ text }: { text: string }) => (
  <Text accessibilityLiveRegion="polite" style={styles.notice}>
    {text}
  </Text>
);

export const OfflineNotice = () => {
  const isShown = useSelector(
    (state: RootState) =>
      getIsAutoSync(state) &&
      getMissionListStatus(state) !== 'FAILED' &&
      !getNetworkConnected(state) &&
      !getCurrentOrgOfflineMissionPlanningReady(state),
  );
  return isShown ? (
    <Notice text="You are currently offline, your missions will refresh when you re-connect to the internet" />
  ) : null;
};

export const ManualSyncNotice = () => {
  const isShown = useSelector((state: RootState) => !getIsAutoSync(state) && getNetworkConnected(state));
  return isShown ? <Notice text="Manual Sync model. Pull to sync missions." /> : null;
};

const isAwaitingSync = (state: RootState, { id }: MissionResult) =>
  getMissionById(state, id)?.status === MissionStatus.AWAITING_SYNC;

/** Tells the crew how many missions have ended without a connection and still have to be sent. */
export const OfflineMissionBanner = () => {
  const waiting = useSelector(
    (state: RootState) => getDirtyMissions(state).filter((result) => isAwaitingSync(state, result)).length,
  );
  const files = useSelector(getFlightLogsRequireUploading).length;
  if (waiting === 0) return null;
  return (
    <View style={styles.banner}>
      <CloudOffline size={moderateScale(30)} background={false} isBlack />
      <Text style={styles.bannerText}>{`You have ${describeUnsynced(waiting, files)} on this device`}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  notice: {
    ...commonFonts.textMediumDp14Black,
    textAlign: 'center',
    paddingHorizontal: moderateScale(16),
    paddingVertical: moderateScale(6),
  },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(10),
    width: '95%',
    minHeight: moderateScale(60),
    alignSelf: 'center',
    marginVertical: moderateScale(5),
    paddingHorizontal: moderateScale(12),
    borderRadius: moderateScale(10),
    backgroundColor: '#FAD65C',
  },
  bannerText: { ...commonFonts.textBoldDp14Black, flex: 1 },
});
