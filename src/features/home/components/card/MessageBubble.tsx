import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { commonFonts } from '@/components/styles/fonts';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { moderateScale } from '@/core/sizes';
import { blendOver, getTextColorOnFill } from '@/core/textColour';
import { getAuthUser } from '@/features/login/selectors';

const BUBBLE = 'rgba(0, 0, 0, 0.2)';

type Props = {
  text: string;
  senderId?: number;
  /** The colour of the panel behind the bubble; `cardFill` is the colour of the card behind that panel. */
  fill: string;
  cardFill: string;
};

/** A message beside its sender's picture, which is on the right for the user's own messages. */
export const MessageBubble = ({ text, senderId, fill, cardFill }: Props) => {
  const isCurrentUser = useSelector(getAuthUser)?.id === senderId;
  const color = getTextColorOnFill(BUBBLE, blendOver(fill, cardFill));
  return (
    <View style={[styles.message, isCurrentUser && styles.ofUser]}>
      <Avatar type={AVATAR_TYPE.PROFILE} size={moderateScale(30)} userId={senderId} />
      <View style={styles.bubble}>
        <Text numberOfLines={6} style={[commonFonts.textRegularDp14Black, { color }]}>
          {text}
        </Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  message: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
  ofUser: { flexDirection: 'row-reverse' },
  bubble: { flexShrink: 1, padding: moderateScale(8), borderRadius: moderateScale(10), backgroundColor: BUBBLE },
});
