import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { width } from '@/components/styles/layout';
import { getCurrentMissionSubStep, getCurrentSortieStatus } from '@/features/missions/selectors/currentResult';
import { MissionNotamsSection } from '@/features/notams/components/MissionNotamsSection';
import { getActionButtonColor } from '@/features/sortie/rules/flightRecordStep';
import { SortieStatus } from '@/features/sortie/types';
import { toPanelRow } from '../rules/rows';
import { getCurrentMissionLotams } from '../selectors';
import { NoticeRows } from './NoticeRows';
import { listStyles } from './styles';
import { useNoticeReader } from './useNoticeReader';

/** The NOTAMs and LOTAMs of the open mission. */
export const AirspaceNoticesView = () => {
  const { mission, reader, hasLotams, hasNotams } = useNoticeReader();
  const entries = useSelector(getCurrentMissionLotams);
  const subStep = useSelector(getCurrentMissionSubStep);
  const isAborted = useSelector(getCurrentSortieStatus) === SortieStatus.ABORTED;
  const isAvailable = hasLotams || Boolean(mission?.missionNoticeList?.length);
  return (
    <View style={width.width_100}>
      <MissionNotamsSection
        mission={mission}
        notamsEnabled={hasNotams}
        themeColor={getActionButtonColor(subStep, isAborted)}
      />
      <View style={listStyles.section}>
        <Text accessibilityRole="header" style={listStyles.heading}>
          LOTAM
        </Text>
        {entries.length > 0 ? (
          <NoticeRows rows={entries.map((entry) => toPanelRow(entry, reader))} missionId={mission?.id} />
        ) : (
          <BlankIndications
            message={isAvailable ? 'No LOTAM on the Mission' : 'LOTAM not available'}
            style={listStyles.blank}
          />
        )}
      </View>
    </View>
  );
};
