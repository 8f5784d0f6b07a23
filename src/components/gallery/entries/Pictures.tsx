import { StyleSheet, Text, View } from 'react-native';
import * as about from '@/assets/imgs/about/Edition';
import * as airspace from '@/assets/imgs/airspace/AirspaceCheckTooltip';
import { Craft } from '@/assets/imgs/Craft';
import * as equipment from '@/assets/imgs/equipment/Equipment';
import * as slides from '@/assets/imgs/familiarisation/Slides';
import * as flightLogs from '@/assets/imgs/flightLogs/FlightLogs';
import * as impacts from '@/assets/imgs/incidentReport/Impacts';
import { Foreground, Logo, LogoWithName } from '@/assets/imgs/Logo';
import { AlignedStars } from '@/assets/imgs/missionDetails/AlignedStars';
import * as moves from '@/assets/imgs/missionDetails/DroneMoves';
import * as overview from '@/assets/imgs/missionDetails/MissionOverview';
import { Stars } from '@/assets/imgs/missionDetails/Stars';
import * as previews from '@/assets/imgs/missionPlanning/MapPreviews';
import * as markers from '@/assets/imgs/missionPlanning/MarkerPoints';
import { OfflineCloudBlack, OfflineCloudShadow } from '@/assets/imgs/offline/OfflineCloud';
import type { Picture } from '@/assets/picture';
import { appColors } from '@/core/palette';
import type { Entry } from '../entry';

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, padding: 12 },
  cell: { alignItems: 'center' },
  text: { fontSize: 11, color: appColors.gray1 },
  dark: { backgroundColor: appColors.brandPrimary },
});

const show = (pictures: { [name: string]: Picture }, width?: number, isDark?: boolean) => (
  <View style={[styles.row, isDark && styles.dark]}>
    {Object.entries(pictures).map(([name, Picture]) => (
      <View key={name} style={styles.cell}>
        <Picture width={width} />
        <Text style={styles.text}>{name}</Text>
      </View>
    ))}
  </View>
);

export const entry: Entry = {
  name: 'Pictures',
  states: {
    small: show({ Logo, ...moves, ...overview, ...impacts, OfflineCloudBlack, ...previews, ...about }, 90),
    'for coloured backgrounds': show({ Foreground, Craft, ...equipment, OfflineCloudShadow }, 70, true),
    'of their own size': show({ ...markers, ...airspace }),
    wide: show({ LogoWithName, Stars, AlignedStars, ...flightLogs }, 240),
    slides: show({ ...slides }, 300, true),
  },
};
