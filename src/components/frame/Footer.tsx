import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FOOTER_HEIGHT } from './Content';

/** Stands after `Content`, at the bottom of the same parent. */
export const Footer = ({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) => (
  <View style={[styles.footer, style]}>{children}</View>
);

const styles = StyleSheet.create({
  footer: { position: 'absolute', bottom: 0, width: '100%', height: FOOTER_HEIGHT, justifyContent: 'center' },
});
