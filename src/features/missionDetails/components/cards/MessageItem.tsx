import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAuthUser } from '@/features/login/selectors';
import { type MissionDiscussion, MissionMessageType } from '@/features/missions/types';
import { PersonRow } from '../approvals/PersonRow';
import { shared } from '../approvals/styles';

const { black, white, unserviceableRed, transparent } = appColors;

export const MessageItem = ({ message, themeColor }: { message: MissionDiscussion; themeColor: string }) => {
  const user = useSelector(getAuthUser);
  const isOwn = Boolean(user) && message.sender?.id === user?.id;
  const fill = isOwn ? black : themeColor;
  return (
    <View>
      <View style={[shared.box, { backgroundColor: fill }]}>
        <Text style={[commonFonts.textRegularDp16Black, isOwn && { color: white }]}>{message.body}</Text>
      </View>
      <View style={[styles.pointer, { borderTopColor: fill }]} />
      <View style={shared.row}>
        <View style={shared.rest}>
          <PersonRow person={message.sender} time={message.updatedAt ?? message.issuedAt} />
        </View>
        {message.status === MissionMessageType.REQUIRES_UPLOADING && (
          <View accessible accessibilityRole="image" accessibilityLabel="Not sent yet">
            <CircularIcon
              name="exclamation"
              radius={moderateScale(11)}
              iconSize={moderateScale(12)}
              iconColor={unserviceableRed}
              borderColor={unserviceableRed}
            />
          </View>
        )}
      </View>
    </View>
  );
};

const POINTER = moderateScale(9);

const styles = StyleSheet.create({
  pointer: {
    width: 0,
    marginLeft: moderateScale(20) - POINTER,
    marginBottom: moderateScale(4),
    borderTopWidth: POINTER,
    borderLeftWidth: POINTER,
    borderRightWidth: POINTER,
    borderLeftColor: transparent,
    borderRightColor: transparent,
  },
});
