import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

/** The heading of a group of the form. */
export const TextWithLine = ({ label }: { label: string }) => (
  <View style={styles.heading}>
    <Text accessibilityRole="header" style={styles.label}>
      {label}
    </Text>
    <View style={styles.line} />
  </View>
);

const GAP = moderateScale(8);

const styles = StyleSheet.create({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    width: '100%',
    marginTop: 2 * GAP,
    marginBottom: GAP,
  },
  label: { ...commonFonts.textBoldDp12Black, flexShrink: 1 },
  line: { flex: 1, height: 1, backgroundColor: appColors.separatingLine },
});
