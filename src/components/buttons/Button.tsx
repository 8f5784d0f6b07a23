import type { ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type TouchableOpacityProps,
  type ViewStyle,
} from 'react-native';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill, isColouredFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = Pick<TouchableOpacityProps, 'hitSlop' | 'accessibilityLabel' | 'testID'> & {
  title?: string;
  onPress?: () => void;
  /** The background colour, unless `style` sets one. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** The colour in it is used on white and grey buttons only. */
  titleStyle?: StyleProp<TextStyle>;
  disabled?: boolean;
  /** Makes the button as high as its content. */
  autoHeight?: boolean;
  /** Each of several quick presses counts. */
  isRepeatable?: boolean;
  /** Shown before the title. */
  children?: ReactNode;
};

export const Button = ({ title, color, style, titleStyle, disabled, autoHeight, children, ...touch }: Props) => {
  const fill = StyleSheet.flatten(style)?.backgroundColor || color;
  const contrast = { color: getTextColorOnFill(fill) };
  return (
    <TouchableOpacity
      accessibilityRole="button"
      {...touch}
      disabled={disabled}
      style={[
        styles.frame,
        !autoHeight && styles.fixedHeight,
        Boolean(children) && styles.row,
        { backgroundColor: color },
        disabled && styles.disabled,
        style,
      ]}
    >
      {children}
      <Text style={[styles.title, contrast, titleStyle, isColouredFill(fill) && contrast]}>{title}</Text>
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  frame: {
    paddingVertical: moderateScale(10),
    borderRadius: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
  },
  fixedHeight: { height: moderateScale(55) },
  row: { flexDirection: 'row', justifyContent: 'flex-start' },
  disabled: { opacity: DISABLED_OPACITY },
  title: { ...commonFonts.textMediumDp16White, textAlign: 'center' },
});
