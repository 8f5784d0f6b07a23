import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { NAVIGATION_BAR_COLOR_GRADIENT } from '@/features/missionWorkflow/rules/constants';

export const HEADER_HEIGHT = moderateScale(60);

export const RecordsHeader = ({ title, left, right }: { title: string; left?: ReactNode; right?: ReactNode }) => (
  <LinearGradient colors={NAVIGATION_BAR_COLOR_GRADIENT} style={styles.bar}>
    <View style={styles.side}>{left}</View>
    <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
      {title}
    </Text>
    <View style={styles.side}>{right}</View>
  </LinearGradient>
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', height: HEADER_HEIGHT, paddingHorizontal: moderateScale(8) },
  side: { minWidth: moderateScale(16) },
  title: { ...commonFonts.textMediumDp24White, flex: 1, textAlign: 'center' },
});
