import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { type DisplayableMission, MissionStatus, type Sortie } from '@/features/missions/types';
import type { UnlistedPilot, UnlistedRpa } from '@/features/sortie/types';
import { summariseFlight } from '../../rules/summary';

const MISSION_SUMMARY_COLUMN_WIDTH_1 = 0.12;
const MISSION_SUMMARY_COLUMN_WIDTH_2 = 0.45;
const MISSION_SUMMARY_COLUMN_WIDTH_3 = 0.23;
const MISSION_SUMMARY_COLUMN_WIDTH_4 = 0.2;

type Props = {
  currentMissionSorties: Sortie[];
  mission?: DisplayableMission | null;
  isCancelled?: boolean;
  unlistedPersonnel?: UnlistedPilot[];
  unlistedRpas?: UnlistedRpa[];
};

export const MissionSummary = ({ currentMissionSorties, mission, isCancelled, ...unlisted }: Props) => (
  <View>
    <View style={styles.heading}>
      <View style={styles.line} />
      <Text accessibilityRole="header" style={[styles.title, isCancelled && styles.cancelled]}>
        {isCancelled ? 'Mission Cancelled' : 'Mission Summary'}
      </Text>
      <View style={styles.line} />
    </View>
    {currentMissionSorties.map((sortie) => {
      const { pilot, rpa, duration } = summariseFlight(sortie, { ...mission, ...unlisted });
      return (
        <View key={sortie.unsavedId ?? sortie.id ?? sortie.number} accessible style={styles.row}>
          <Text style={styles.number}>{`# ${sortie.number}`}</Text>
          <Text style={styles.pilot}>{pilot}</Text>
          <Text style={styles.rpa}>{rpa}</Text>
          <Text style={styles.duration}>{duration}</Text>
        </View>
      );
    })}
    {mission?.status !== MissionStatus.FINALISED && (
      <Text style={styles.closing}>{'This Mission can now be\nfinalised in the Tamsell'}</Text>
    )}
  </View>
);

/** Without `minWidth` a browser would widen the column to its longest word. */
const name = { ...commonFonts.textRegularDp14Black, minWidth: 0 };

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', marginVertical: 30 },
  line: { width: '15%', borderWidth: 0.5, borderColor: 'grey' },
  title: { ...commonFonts.textRegularDp16Default, width: '70%', color: appColors.splashBlue, textAlign: 'center' },
  cancelled: { color: appColors.cancelledColor },
  row: { flexDirection: 'row', alignItems: 'flex-start', marginVertical: 5, gap: 4 },
  number: { ...commonFonts.textRegularDp14Black, flex: MISSION_SUMMARY_COLUMN_WIDTH_1 },
  pilot: { ...name, flex: MISSION_SUMMARY_COLUMN_WIDTH_2 },
  rpa: { ...name, flex: MISSION_SUMMARY_COLUMN_WIDTH_3, textAlign: 'center' },
  duration: { ...commonFonts.textRegularDp14Black, flex: MISSION_SUMMARY_COLUMN_WIDTH_4, textAlign: 'right' },
  closing: { ...commonFonts.textRegularDp18Black, marginVertical: 40, textAlign: 'center' },
});
