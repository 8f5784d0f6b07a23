import { StyleSheet, Text, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import type { OutcomeBoxLook } from '@/features/airspace/rules/card/outcomes';
import type { ShownRule } from '@/features/airspace/rules/missionOutcomes';
import { mergeOutcomes } from '../../rules/plannedCheck';
import { AirspaceCheckMapSection } from '../maps/AirspaceCheckMapSection';

const BADGES = {
  BLOCK: { name: 'x', size: 10, fill: appColors.requiredTextColor },
  ADVISE: { name: 'exclamation', size: 10, fill: appColors.exclamationYellow },
  PASS: { name: 'check', size: 9.5, fill: appColors.rtfColor },
};

/** A rule with its message and, if it restricts the flight, a map of where it meets the flight area. */
export const RuleBlock = ({ box, rule }: { box: OutcomeBoxLook['outcome']; rule: ShownRule }) => {
  const { name, size, fill } = BADGES[box];
  const { message, intersectingGeometries } = mergeOutcomes(rule.outcomes);
  return (
    <View style={styles.block}>
      <View style={styles.line}>
        <View
          accessible
          accessibilityRole="image"
          accessibilityLabel={box}
          style={[styles.badge, { backgroundColor: fill }]}
        >
          <IconFA name={name} type="FontAwesome6" size={moderateScale(size)} color={getTextColorOnFill(fill)} />
        </View>
        <Text style={styles.name}>{rule.messages?.name}</Text>
      </View>
      {message && <Text style={commonFonts.textRegularDp14Black}>{message}</Text>}
      {intersectingGeometries && <AirspaceCheckMapSection intersectingGeometries={intersectingGeometries} />}
    </View>
  );
};

const BADGE = moderateScale(20);

const styles = StyleSheet.create({
  block: { gap: moderateScale(6) },
  line: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(8) },
  badge: { width: BADGE, height: BADGE, borderRadius: BADGE / 2, alignItems: 'center', justifyContent: 'center' },
  name: { ...commonFonts.textBoldDp16Black, flex: 1 },
});
