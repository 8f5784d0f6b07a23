import { isNil } from 'es-toolkit';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconBase } from '@/components/icons/IconBase';
import { commonFonts } from '@/components/styles/fonts';
import { Tag } from '@/components/texts/Tag';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { navToNoticeDetails } from '@/features/missionDetails/actions/notices';
import type { MissionId } from '@/features/missions/types';
import type { NoticeRowContent } from '../rules/rows';
import { listStyles } from './styles';

const TONES = { required: appColors.requiredTextColor, done: appColors.rtfColor };

type Props = {
  rows: NoticeRowContent[];
  /** The mission for which an acknowledgement counts. */
  missionId: MissionId | null | undefined;
  forPlanMission?: boolean;
  forAirspace?: boolean;
};

export const NoticeRows = ({ rows, missionId, forPlanMission = false, forAirspace = false }: Props) => {
  const dispatch = useDispatch();
  const open = (noticeId: number) => {
    if (Number.isFinite(noticeId) && !isNil(missionId))
      dispatch(navToNoticeDetails(missionId, noticeId, forPlanMission, forAirspace));
  };
  return rows.map(({ noticeId, subject, lines: [first, second], word, tone, isFramed }) => (
    <TouchableOpacity
      key={noticeId}
      accessibilityRole="button"
      accessibilityLabel={[subject, first, second, tone !== 'hidden' && word].filter(Boolean).join(', ')}
      onPress={() => open(noticeId)}
      style={[listStyles.card, isFramed && styles.framed]}
    >
      <View style={listStyles.band}>
        <Text style={listStyles.title}>{subject}</Text>
        <IconBase type="chevron-right" color={isFramed ? appColors.requiredTextColor : appColors.gray1} />
      </View>
      <View style={styles.body}>
        <View style={styles.lines}>
          <Text style={commonFonts.textRegularDp14Black}>{first}</Text>
          {Boolean(second) && <Text style={commonFonts.textRegularDp14Black}>{second}</Text>}
        </View>
        {tone !== 'hidden' && <Tag text={word} color={TONES[tone]} />}
      </View>
    </TouchableOpacity>
  ));
};

const styles = StyleSheet.create({
  framed: { borderWidth: 2, borderColor: appColors.requiredTextColor },
  body: { flexDirection: 'row', gap: moderateScale(10), padding: moderateScale(10) },
  lines: { flex: 1, gap: moderateScale(4) },
});
