import { attempt } from 'es-toolkit';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { capitaliseWords } from '@/core/general';
import { formatOrgDateTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import { isValidPosition } from '@/features/map/rules/circles';
import { getLotamCenterCoordinate } from '@/features/missions/rules/noticePosition';
import { getCurrentMission, getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import { getNoticeInfoRows } from '../../rules/details';
import type { Notice } from '../../types';
import { listStyles } from '../styles';
import { NoticeMapView } from './NoticeMapView';

type Props = { notice: Notice };
type CardsProps = Props & { forbidsFlying: boolean };

const NoticeDetailsMapView = ({ notice }: Props) => {
  const { width, height, isLandscape } = useWindow();
  const missionFeatures = useSelector(getCurrentMission)?.location?.features;
  // If the notice's location is unreadable, only the map is left out.
  const [, centre] = attempt(() => getLotamCenterCoordinate(notice));
  if (!isValidPosition(centre)) return null;
  return (
    <View style={[listStyles.card, { height: isLandscape ? height * 0.85 : width * 0.9 }]}>
      <NoticeMapView notice={notice} centre={centre} missionFeatures={missionFeatures} />
    </View>
  );
};

const Title = ({ text }: { text: string }) => (
  <View style={listStyles.band}>
    <Text accessibilityRole="header" style={listStyles.title}>
      {text}
    </Text>
  </View>
);

export const FlyingForbidden = () => (
  <Text style={[styles.description, styles.forbidding]}>This notice forbids flying.</Text>
);

const NoticeDescription = ({ notice, forbidsFlying }: CardsProps) => (
  <View style={listStyles.card}>
    <Title text={capitaliseWords(notice.subject)} />
    {forbidsFlying && <FlyingForbidden />}
    <Text style={styles.description}>{notice.description}</Text>
  </View>
);

const NoticeInfo = ({ notice }: Props) => {
  const formats = useSelector(getSelectedOrgDateFormats);
  const missionZone = useSelector(getCurrentMission)?.timeZone;
  const checkpointZone = useSelector(getCheckpointTimeZone);
  const zone = missionZone || checkpointZone || undefined;
  return (
    <View style={listStyles.card}>
      <Title text="Details" />
      {getNoticeInfoRows(notice, (time) => formatOrgDateTime(time, formats, zone)).map(({ label, value }) => (
        <View key={label} style={styles.row}>
          <Text style={commonFonts.textRegularDp14Gray2}>{label}</Text>
          <Text style={styles.value}>{value}</Text>
        </View>
      ))}
    </View>
  );
};

export const NoticeCards = ({ notice, forbidsFlying }: CardsProps) => (
  <ScrollView style={styles.column} contentContainerStyle={styles.cards}>
    <NoticeDetailsMapView notice={notice} />
    <NoticeDescription notice={notice} forbidsFlying={forbidsFlying} />
    <NoticeInfo notice={notice} />
  </ScrollView>
);

const SPACE = moderateScale(10);

const styles = StyleSheet.create({
  column: { flex: 1, backgroundColor: appColors.gray6 },
  cards: { padding: SPACE * 1.5, gap: SPACE * 1.5 },
  description: { ...commonFonts.textRegularDp16Black, padding: SPACE },
  forbidding: { ...commonFonts.textBoldDp16Black, color: appColors.requiredTextColor, paddingBottom: 0 },
  row: {
    flexDirection: 'row',
    gap: SPACE,
    padding: SPACE,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: appColors.gray5,
  },
  value: { ...commonFonts.textMediumDp14Black, flex: 1, textAlign: 'right' },
});
