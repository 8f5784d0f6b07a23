import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/sizes';

/** The height that `Content` leaves free and `Footer` takes. */
export const FOOTER_HEIGHT = moderateScale(80);

export const Content = ({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) => (
  <View style={[styles.content, style]}>{children}</View>
);

const styles = StyleSheet.create({ content: { flex: 1, width: '100%', marginBottom: FOOTER_HEIGHT } });
