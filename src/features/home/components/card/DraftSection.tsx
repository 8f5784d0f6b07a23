import { StyleSheet, Text, View } from 'react-native';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import type { MissionResult } from '@/features/missions/types';
import { getApprovalSettings, isDraftOverdue } from '../../rules/missionCard';
import { DraftMark } from './DraftMark';
import { MessageBubble } from './MessageBubble';
import { CARD_RADIUS } from './styles';

export const DraftSection = ({ draft, cardFill }: { draft: MissionResult; cardFill: string }) => {
  const { formatDateTime } = useOrgDateFormatting();
  const { commsBackgroundColor: fill } = getApprovalSettings(draft.latestApproval);
  const isOverdue = isDraftOverdue(draft);
  const latest = draft.discussions?.at(-1);
  const color = getTextColorOnFill(fill, cardFill);

  const renderNews = () => {
    if (isOverdue) return <Text style={[commonFonts.textBoldDp12Black, { color }]}>WARNING - Date / Time Issue</Text>;
    if (latest) return <MessageBubble text={latest.body} senderId={latest.sender.id} fill={fill} cardFill={cardFill} />;
    return (
      <Text style={[commonFonts.textMediumDp14Black, { color }]}>
        {`Saved to device\n${formatDateTime(draft.latestApproval?.requestTime)}`}
      </Text>
    );
  };

  return (
    <View style={[styles.panel, { backgroundColor: fill }]}>
      <View style={styles.mark}>
        <DraftMark interiorColor={fill} exteriorColor={color} overDueIcon={isOverdue} />
      </View>
      <View style={styles.news}>{renderNews()}</View>
    </View>
  );
};

const styles = StyleSheet.create({
  panel: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '98%',
    minHeight: moderateScale(70),
    alignSelf: 'center',
    marginTop: moderateScale(4),
    paddingVertical: moderateScale(4),
    borderRadius: CARD_RADIUS,
  },
  mark: { flex: 1.3, alignItems: 'center' },
  news: { flex: 2.7, paddingHorizontal: moderateScale(8) },
});
