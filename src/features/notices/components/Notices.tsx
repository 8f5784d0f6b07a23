import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { EMPTY_LIST } from '@/core/selecting';
import type { RootState } from '@/store/rootState';
import { getBlockerMessage, toAirspaceRow, toMissionRow, toPlanRow } from '../rules/rows';
import {
  getCurrentMissionNotices,
  getNoticeListForMissionPlanningByMissionId,
  getNoticesInCheckedArea,
  getPlanningMissionId,
} from '../selectors';
import type { NoticeListEntry } from '../types';
import { NoticeRows } from './NoticeRows';
import { listStyles } from './styles';
import { useNoticeReader } from './useNoticeReader';

type Props = {
  /** Lists the notices of the airspace check. */
  forAirspace?: boolean;
  /** Shown instead of the open mission's notices, even if the list is empty. */
  planMissionNotices?: NoticeListEntry[];
  headerLabel?: string;
  /** Shows only a low band if there are no notices. */
  shortSection?: boolean;
};

const useRows = ({ forAirspace, planMissionNotices }: Props) => {
  const { mission, reader, hasLotams } = useNoticeReader();
  const listed = useSelector(getCurrentMissionNotices);
  const planningId = useSelector(getPlanningMissionId);
  const checked = useSelector((state: RootState) => (forAirspace ? getNoticesInCheckedArea(state) : EMPTY_LIST));
  const planned = useSelector((state: RootState) =>
    planMissionNotices ? getNoticeListForMissionPlanningByMissionId(state, planningId).notices : EMPTY_LIST,
  );
  if (forAirspace)
    return {
      hasLotams,
      forAirspace,
      missionId: 'airspace',
      rows: checked.map((entry) => toAirspaceRow(entry, reader)),
    };
  if (!planMissionNotices)
    return { hasLotams, missionId: mission?.id, rows: listed.map((entry) => toMissionRow(entry, reader)) };
  const missionId = planningId ?? mission?.id;
  // An instant mission stays selected after its end, but its acknowledgements do not count for the next one.
  const held = missionId === mission?.id ? { listed } : { listed: [], acknowledgements: [] };
  const rows = planMissionNotices.map((entry) => toPlanRow(entry, { ...reader, ...held, planned }));
  return { hasLotams, forPlanMission: true, missionId, rows };
};

const Heading = ({ text }: { text: string }) => (
  <Text accessibilityRole="header" style={listStyles.heading}>
    {text}
  </Text>
);

export const Notices = (props: Props) => {
  const { planMissionNotices, headerLabel, shortSection } = props;
  const { hasLotams, ...list } = useRows(props);
  const isEmpty = list.rows.length === 0;
  const isAvailable = hasLotams || !isEmpty;
  const blank = (
    <BlankIndications
      shortSection
      topMessage={isAvailable ? 'No LOTAMs on the Mission' : 'LOTAMs not available'}
      style={styles.blank}
    />
  );

  if (isEmpty && shortSection) return blank;
  if (isEmpty && isAvailable && !planMissionNotices) return <View style={listStyles.blank}>{blank}</View>;

  const blocker = getBlockerMessage(list.rows);
  return (
    <View style={listStyles.section}>
      {(!planMissionNotices || !isAvailable) && <Heading text="Notices" />}
      {isAvailable && headerLabel ? <Heading text={headerLabel} /> : null}
      {blocker && <Text style={styles.blocker}>{blocker}</Text>}
      {isEmpty ? blank : <NoticeRows {...list} />}
    </View>
  );
};

const styles = StyleSheet.create({
  blank: { flex: 0, flexBasis: 'auto', width: '100%' },
  blocker: { ...commonFonts.textBoldDp14Black, color: appColors.requiredTextColor },
});
