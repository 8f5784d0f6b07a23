import { StyleSheet, Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonOptionLabelFulfilled, commonOptionSubLabelOptional } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = {
  title?: string;
  subtitle?: string;
  /** Flight-log files collected for the flight. */
  flightLogCount?: number;
  /** The flight was missing and has been added by hand. */
  isManuallyAdded?: boolean;
  onPress?: () => void;
};

const { missionPlanning, documentation } = appColors;

export const FlightRecordsButton = ({ title, subtitle, flightLogCount = 0, isManuallyAdded, onPress }: Props) => {
  const backgroundColor = isManuallyAdded ? missionPlanning.activeIconBGColor : documentation.defaultControlIconBGColor;
  const badge = isManuallyAdded
    ? 'Missing Flight Added'
    : `${flightLogCount} Flight Log${flightLogCount > 1 ? 's' : ''} Collected`;
  return (
    <TouchableOpacity accessibilityRole="button" onPress={onPress} style={styles.row}>
      <View style={styles.labels}>
        <Text style={commonOptionLabelFulfilled}>{title}</Text>
        <Text style={commonOptionSubLabelOptional}>{subtitle}</Text>
      </View>
      <View style={styles.badgePlace}>
        {(isManuallyAdded || flightLogCount !== 0) && (
          <View style={[styles.badge, { backgroundColor }]}>
            <Text style={[commonOptionSubLabelOptional, { color: getTextColorOnFill(backgroundColor) }]}>{badge}</Text>
          </View>
        )}
      </View>
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    minHeight: moderateScale(60),
    paddingHorizontal: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: documentation.controlBackgroundColor,
  },
  labels: { flex: 1 },
  badgePlace: { maxWidth: '60%' },
  badge: { paddingVertical: moderateScale(4), paddingHorizontal: moderateScale(10), borderRadius: moderateScale(10) },
});
