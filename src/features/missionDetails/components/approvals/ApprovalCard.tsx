import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const ApprovalCard = ({ title, color, children }: { title: string; color: string; children: ReactNode }) => (
  <View style={styles.card}>
    <SectionHeaderAdvanced
      name={title}
      paddingLeft={PADDING}
      style={[styles.tab, { borderTopColor: color }]}
      textWidth={styles.tab}
    />
    <View style={styles.content}>{children}</View>
  </View>
);

const PADDING = moderateScale(16);

const styles = StyleSheet.create({
  card: { borderRadius: moderateScale(10), overflow: 'hidden', backgroundColor: appColors.white },
  tab: { width: '85%' },
  content: { padding: PADDING, gap: moderateScale(12) },
});
