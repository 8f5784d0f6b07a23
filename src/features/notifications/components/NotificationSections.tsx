import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getMissionListLoading } from '@/features/asyncState/selectors';
import { ActionableCard, NonActionableCard } from './NotificationCards';

const Heading = ({ icon, fill, text }: { icon: string; fill: string; text: string }) => (
  <View style={styles.heading}>
    <CircularIcon name={icon} radius={moderateScale(12)} iconSize={moderateScale(13)} backgroundColor={fill} />
    <Text accessibilityRole="header" style={styles.title}>
      {text}
    </Text>
  </View>
);

/** A refresh fetches the missions before the notifications, so an empty list may only be waiting for them. */
export const NoItems = () => {
  const isAwaited = useSelector(getMissionListLoading);
  const text = isAwaited ? 'Loading...' : 'No notifications';
  return <Heading icon={isAwaited ? 'hourglass-half' : 'xmark'} fill={appColors.gray4} text={text} />;
};

/** The two sections of the list: their headings, and how they draw each entry. */
export const ActionableItem = {
  Title: () => <Heading icon="check" fill={appColors.rtfColor} text="Actionable in Orvane" />,
  Card: ActionableCard,
};

export const NonActionableItem = {
  Title: () => (
    <View style={styles.section}>
      <Heading icon="exclamation" fill={appColors.redLighter} text="Not Actionable in Orvane" />
      <Text style={commonFonts.textRegularDp14Black}>Please use Tamsell</Text>
    </View>
  ),
  Card: NonActionableCard,
};

const styles = StyleSheet.create({
  section: { gap: moderateScale(8) },
  heading: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
  title: { ...commonFonts.textMediumDp16Black, flex: 1 },
});
