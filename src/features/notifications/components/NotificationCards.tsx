import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgDate } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { markUserNotificationAsReadOffline, selectMissionFromNotification } from '../actions';
import type { UserNotification } from '../types';

type Props = { notification: UserNotification };

const { black, defaultRefreshIconColor, notSelected, overDue, rtfColor } = appColors;

const stateOf = ({ read, markAsReadOffline }: UserNotification) => {
  if (read) return { label: 'Read', fill: rtfColor, mark: black };
  if (markAsReadOffline) return { label: 'Read, waiting to be synced', fill: overDue, mark: black };
  return { label: 'Mark as read', fill: defaultRefreshIconColor, mark: notSelected };
};

const writeDay = ({ timestamp }: UserNotification, dateFormat: string) => formatOrgDate(timestamp, { dateFormat });

const Day = ({ notification }: Props) => (
  <View style={styles.day}>
    <Text style={commonFonts.textBoldDp24Black}>{writeDay(notification, 'DD')}</Text>
    <Text style={commonFonts.textBoldDp14Black}>{writeDay(notification, 'MMM')}</Text>
  </View>
);

const StateIndicator = ({ notification }: Props) => {
  const { fill, mark } = stateOf(notification);
  return (
    <View style={styles.state}>
      <CircularIcon name="check" radius={RADIUS} backgroundColor={fill} iconColor={mark} style={styles.circle} />
    </View>
  );
};

/**
 * A notification about a mission. A press on its text opens the mission, a press on the check mark marks it as read.
 */
export const ActionableCard = ({ notification }: Props) => {
  const dispatch = useDispatch();
  const { id, subject, action, reference } = notification;
  const open = () => {
    const missionId = reference.split('/')[1] ?? '';
    if (/^\d+$/.test(missionId)) dispatch(selectMissionFromNotification(Number(missionId)));
  };
  return (
    <View style={styles.card}>
      <Day notification={notification} />
      <TouchableOpacity accessibilityRole="button" onPress={open} style={styles.texts}>
        <Text style={commonFonts.textBoldDp14Black}>{subject}</Text>
        <Text style={commonFonts.textRegularDp14Black}>{action}</Text>
      </TouchableOpacity>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel={`${stateOf(notification).label}: ${subject}`}
        onPress={() => dispatch(markUserNotificationAsReadOffline(id, true))}
      >
        <StateIndicator notification={notification} />
      </TouchableOpacity>
    </View>
  );
};

export const NonActionableCard = ({ notification }: Props) => {
  const dispatch = useDispatch();
  const { id, subject, action } = notification;
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={`${stateOf(notification).label}: ${subject}, ${action}, ${writeDay(notification, 'DD MMM')}`}
      onPress={() => dispatch(markUserNotificationAsReadOffline(id, true))}
      style={styles.card}
    >
      <Day notification={notification} />
      <View style={styles.texts}>
        <Text style={commonFonts.textRegularDp14Black}>{subject}</Text>
        <Text style={commonFonts.textBoldDp14Black}>{action}</Text>
      </View>
      <StateIndicator notification={notification} />
    </TouchableOpacity>
  );
};

const RADIUS = moderateScale(18);

const styles = StyleSheet.create({
  card: { flexDirection: 'row', borderRadius: moderateScale(10), backgroundColor: appColors.gray5 },
  day: { minWidth: moderateScale(52), alignItems: 'center', justifyContent: 'center' },
  texts: {
    flex: 1,
    justifyContent: 'center',
    gap: moderateScale(2),
    minHeight: moderateScale(48),
    marginVertical: moderateScale(8),
    paddingLeft: moderateScale(8),
    borderLeftWidth: moderateScale(2),
    borderLeftColor: appColors.brandPrimaryDarker,
  },
  state: { flexGrow: 1, maxWidth: moderateScale(56), width: moderateScale(56), justifyContent: 'center' },
  circle: { alignSelf: 'center' },
});
