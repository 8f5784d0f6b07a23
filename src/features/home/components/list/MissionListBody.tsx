import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { getNetworkConnected, getOrientation } from '@/features/device/selectors';
import { refreshMissions, updatePullRefreshStatus } from '@/features/missions/actions/list';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionListStatus, getSelectedOrg, getStatusFilter } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { SyncBanners } from '@/features/organisations/components/SyncBanners';
import type { RootState } from '@/store/rootState';
import {
  getAreOrganisationsMissing,
  getListObstacle,
  getLoadingWithoutRows,
  getWorkUnderWay,
} from '../../selectors/body';
import { makeGetMissionListEntry } from '../../selectors/entry';
import { getMissionRows } from '../../selectors/rows';
import { refuseCloneOffline } from '../../service/refuseCloneOffline';
import type { ListRow, MissionListEntry, SyncBannerDismissal } from '../../types';
import { SafeMissionListItem } from '../card/SafeMissionListItem';
import { DataTable } from './DataTable';
import { ListObstacle } from './ListObstacle';
import { LoadingCard } from './LoadingCard';
import { ManualSyncNotice, OfflineMissionBanner, OfflineNotice } from './Notices';
import { PlanMissionButton } from './PlanMissionButton';
import { SectionDivider } from './SectionDivider';

type PressItem = (entry: MissionListEntry) => void;

const MissionCard = ({ missionId, onPressItem }: { missionId: MissionId; onPressItem: PressItem }) => {
  const store = useStore<RootState>();
  const entry = useSelector(makeGetMissionListEntry(missionId));
  return (
    entry && (
      <SafeMissionListItem
        entry={entry}
        isOfflineMission={!isServerId(missionId)}
        onPressItem={onPressItem}
        onSwipeItem={() => refuseCloneOffline(store.getState())}
      />
    )
  );
};

const getIsSideways = (state: RootState) => getOrientation(state).toLowerCase().includes('landscape');

type Props = {
  onPressItem: PressItem;
  onNewMissionPress: () => void;
};

/** The missions of the selected organisation, or the reason why they cannot be listed. */
export const MissionListBody = ({ onPressItem, onNewMissionPress }: Props) => {
  const dispatch = useDispatch();
  const work = useSelector(getWorkUnderWay);
  const loading = useSelector(getLoadingWithoutRows);
  const obstacle = useSelector(getListObstacle);
  const rows = useSelector(getMissionRows);
  const selectedOrg = useSelector(getSelectedOrg);
  const statusFilter = useSelector(getStatusFilter);
  const isConnected = useSelector(getNetworkConnected);
  const isReadyOffline = useSelector(getCurrentOrgOfflineMissionPlanningReady);
  const isSideways = useSelector(getIsSideways);
  const hasFailed = useSelector(getMissionListStatus) === 'FAILED';
  const areOrganisationsMissing = useSelector(getAreOrganisationsMissing);
  const [syncBannerDismissal, setSyncBannerDismissal] = useState<SyncBannerDismissal>();
  const isLandscape = useWindow().isLandscape || isSideways;

  const onRefresh = () => dispatch(updatePullRefreshStatus(true, true));
  const renderRow = ({ item }: { item: ListRow }) =>
    item.type === 'DIVIDER' ? (
      <SectionDivider name={item.name} />
    ) : (
      <MissionCard missionId={item.missionId} onPressItem={onPressItem} />
    );

  const news = (
    <>
      <SyncBanners
        missionListFailed={areOrganisationsMissing || hasFailed}
        onRetryMissionList={() => dispatch(refreshMissions(true))}
        dismissal={syncBannerDismissal}
        onDismissalChange={setSyncBannerDismissal}
      />
      <OfflineNotice />
    </>
  );

  const header = (
    <>
      {news}
      <OfflineMissionBanner />
      <ManualSyncNotice />
      {typeof selectedOrg === 'number' && (
        <PlanMissionButton
          disabled={!isConnected && !isReadyOffline}
          isLandscape={isLandscape}
          onNewMissionPress={onNewMissionPress}
        />
      )}
    </>
  );

  const loadingCard = loading && !work && <LoadingCard work={loading} />;

  const renderBody = () => {
    // Until the data has been loaded, it is not known whether the missions can be listed.
    if (loading && (obstacle || areOrganisationsMissing)) return loadingCard;
    if (obstacle)
      return (
        <ListObstacle obstacle={obstacle} renderRow={renderRow} onRefresh={onRefresh}>
          {news}
        </ListObstacle>
      );
    return (
      <View style={isLandscape ? styles.sideways : styles.upright}>
        <ScrollView style={isLandscape ? styles.beside : styles.above}>{header}</ScrollView>
        <View style={styles.table}>
          {loading ? (
            loadingCard
          ) : (
            <DataTable
              key={`${selectedOrg} ${statusFilter}`} // a different list starts at the top
              dataSource={rows}
              renderRow={renderRow}
              onRefresh={onRefresh}
              emptyComponent={<Text style={styles.empty}>No missions with this status</Text>}
              footerComponent={<View style={styles.footer} />}
            />
          )}
        </View>
      </View>
    );
  };

  // The loading card covers the list instead of replacing it, so that the list keeps its scroll position.
  return (
    <View style={styles.whole}>
      <View style={styles.whole} aria-hidden={work !== undefined}>
        {renderBody()}
      </View>
      {work && <LoadingCard work={work} />}
    </View>
  );
};

const styles = StyleSheet.create({
  whole: { flex: 1 },
  upright: { flex: 1 },
  sideways: { flex: 1, flexDirection: 'row-reverse' },
  above: { flexGrow: 0, flexShrink: 0 },
  beside: { flexGrow: 0, width: '40%' },
  table: { flex: 1 },
  empty: { ...commonFonts.textMediumDp16Black, textAlign: 'center', marginTop: moderateScale(40) },
  footer: { height: moderateScale(80) }, // keeps the last card clear of the airspace button
});
