import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const Card = ({ title, children }: { title?: string; children?: ReactNode }) => (
  <View style={styles.card}>
    {title && (
      <Text accessibilityRole="header" style={commonFonts.textBoldDp18Black}>
        {title}
      </Text>
    )}
    {children}
  </View>
);

/** An entry of a card, with a line between it and the entry before. */
export const Entry = ({ index, children }: { index: number; children: ReactNode }) => (
  <View style={[styles.entry, index > 0 && styles.divided]}>{children}</View>
);

export const Label = ({ children }: { children: string }) => (
  <Text style={commonFonts.textRegularDp14Gray2}>{children}</Text>
);

export const Value = ({ children, isStruck }: { children?: string; isStruck?: boolean }) => (
  <Text style={[commonFonts.textMediumDp16Black, isStruck && styles.struck]}>{children}</Text>
);

export const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <View style={styles.row}>
    <View style={styles.label}>
      <Label>{label}</Label>
    </View>
    <View style={styles.value}>{children}</View>
  </View>
);

/** A row for each label and its text. */
export const Rows = ({ values }: { values: Record<string, string | undefined> }) =>
  Object.entries(values).map(([label, value]) => (
    <Row key={label} label={label}>
      <Value>{value}</Value>
    </Row>
  ));

const gap = moderateScale(10);

const styles = StyleSheet.create({
  card: {
    gap,
    padding: moderateScale(14),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  entry: { gap },
  divided: { paddingTop: gap, borderTopWidth: 1, borderColor: appColors.gray4 },
  row: { flexDirection: 'row', alignItems: 'center', gap },
  label: { flex: 2 },
  value: { flex: 3 },
  struck: { textDecorationLine: 'line-through', textDecorationStyle: 'solid' },
});
