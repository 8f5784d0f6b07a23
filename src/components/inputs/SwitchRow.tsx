import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type SwitchProps, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { isBrowser } from '@/platform/deviceInfo/isBrowser';
import { Pressable } from '../buttons/presses';
import { onKeys } from './onKeys';
import { Switch } from './Switch';

type Props = Pick<SwitchProps, 'trackColor' | 'thumbColor'> & {
  /** For screen readers. */
  label: string;
  value: boolean;
  onPress: () => void;
  /** The content before the switch; `after` follows it. */
  before: ReactNode;
  after?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

const COLOURS = { trackColor: { false: appColors.gray3, true: appColors.brandPrimary }, thumbColor: appColors.white };

/** A switch and its texts as one large control. The switch only shows `value`: the owner decides what a press does. */
export const SwitchRow = ({ label, value, onPress, before, after, style, ...colours }: Props) => (
  <Pressable
    accessibilityRole="switch"
    accessibilityLabel={label}
    aria-checked={value}
    onPress={onPress}
    {...onKeys({ ' ': onPress })}
    style={[styles.row, style]}
  >
    {before}
    <View aria-hidden style={styles.shown}>
      {/* Disabled in a browser, or the Tab key would stop at it. A phone would draw it pale if it were disabled. */}
      <Switch disabled={isBrowser} focusable={false} value={value} {...COLOURS} {...colours} />
    </View>
    {after}
  </Pressable>
);

const styles = StyleSheet.create({
  row: { minHeight: moderateScale(48), flexDirection: 'row', alignItems: 'center', gap: moderateScale(16) },
  shown: { pointerEvents: 'none' },
});
