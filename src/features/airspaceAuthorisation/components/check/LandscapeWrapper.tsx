import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { appColors } from '@/core/palette';

export const LandscapeWrapper = ({
  leftChildren,
  rightChildren,
}: {
  leftChildren: ReactNode;
  rightChildren: ReactNode;
}) => (
  <View style={styles.row}>
    <View style={styles.half}>{leftChildren}</View>
    <View style={styles.half}>{rightChildren}</View>
  </View>
);

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', backgroundColor: appColors.documentation.controlBackgroundColor },
  half: { width: '50%' },
});
