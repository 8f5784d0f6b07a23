import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';

/** A label between two lines. */
export const SectionDivider = ({ name }: { name: string }) => (
  <View style={styles.divider}>
    <View style={styles.line} />
    <Text accessibilityRole="header" style={styles.text}>
      {name}
    </Text>
    <View style={styles.line} />
  </View>
);

const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', margin: '2.5%', marginTop: '5%' },
  line: { flex: 1, height: 1, backgroundColor: '#e9e9e9' },
  text: { ...commonFonts.textRegularDp14Gray2, marginHorizontal: moderateScale(10) },
});
