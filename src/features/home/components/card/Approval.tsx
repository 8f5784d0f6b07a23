import { StyleSheet, Text, View } from 'react-native';
import { Avatar } from '@/components/avatars/Avatar';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import type { Approval } from '@/features/missions/types';
import { ApprovalStatus } from '@/features/planMission/types';
import { getApprovalSettings } from '../../rules/missionCard';
import { MessageBubble } from './MessageBubble';
import { CARD_RADIUS } from './styles';

type Props = { approval?: Approval | null; cardFill: string; isUnsupported?: boolean };

const SETTLED: (ApprovalStatus | undefined)[] = [
  ApprovalStatus.DRAFT,
  ApprovalStatus.ACCEPTED,
  ApprovalStatus.CANCELLED,
];

/** The status of an approval that still needs an answer from the office or the crew. */
export const ApprovalStatusBar = ({ approval, cardFill, isUnsupported }: Props) => {
  const { formatDateTime } = useOrgDateFormatting();
  if (SETTLED.includes(approval?.status)) return null;
  const { status, statusBarColor } = getApprovalSettings(approval);
  const fill = isUnsupported ? appColors.unsupportedGrey : statusBarColor;
  const font = [commonFonts.textRegularDp12Black, { color: getTextColorOnFill(fill, cardFill) }];
  return (
    <View style={[styles.bar, { backgroundColor: fill }]}>
      <Text style={[font, styles.status]}>{status}</Text>
      <Text style={[font, styles.lastSync]}>last sync: {formatDateTime(approval?.requestTime)}</Text>
    </View>
  );
};

/** The approver's message about a mission that is ready to fly, shown until the crew has accepted the approval. */
export const ApprovalMessage = ({ approval, cardFill, isUnsupported }: Props) => {
  if (approval?.status === ApprovalStatus.ACCEPTED) return null;
  const fill = isUnsupported ? appColors.unsupportedGrey : getApprovalSettings(approval).commsBackgroundColor;
  const approver = approval?.approvedBy?.id;
  return (
    <View style={[styles.panel, { backgroundColor: fill }]}>
      {approval?.messageFromApprover ? (
        <MessageBubble text={approval.messageFromApprover} senderId={approver} fill={fill} cardFill={cardFill} />
      ) : (
        <View style={styles.approved}>
          <Avatar type={AVATAR_TYPE.PROFILE} size={moderateScale(30)} userId={approver} />
          <Text style={[commonFonts.textRegularDp12Black, { color: getTextColorOnFill(fill, cardFill) }]}>
            Approved
          </Text>
        </View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    height: moderateScale(30),
    paddingHorizontal: moderateScale(10),
    borderTopLeftRadius: CARD_RADIUS,
    borderTopRightRadius: CARD_RADIUS,
  },
  status: { flex: 1.3 },
  lastSync: { flex: 2.7, textAlign: 'right' },
  panel: {
    width: '98%',
    minHeight: moderateScale(70),
    alignSelf: 'center',
    justifyContent: 'center',
    marginTop: moderateScale(4),
    padding: moderateScale(8),
    borderRadius: CARD_RADIUS,
  },
  approved: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
});
