import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = {
  title: string;
  isOn: boolean;
  onPress: () => void;
  /** "radio" for one of several answers that exclude each other. */
  role?: 'checkbox' | 'radio';
  /** The fill while it is on; by default the colour of the steps after a flight. */
  onColor?: string;
  offColor?: string;
  style?: StyleProp<ViewStyle>;
};

/** A quick pick, filled while it is on. */
export const ToggleButton = ({
  title,
  isOn,
  onPress,
  role = 'checkbox',
  onColor = appColors.onGroundColor,
  offColor = appColors.white,
  style,
}: Props) => {
  const fill = isOn ? onColor : offColor;
  return (
    <TouchableOpacity
      accessibilityRole={role}
      aria-checked={isOn}
      onPress={onPress}
      style={[styles.button, { backgroundColor: fill, borderColor: isOn ? fill : appColors.borderColor }, style]}
    >
      <Text style={[styles.title, { color: isOn ? getTextColorOnFill(fill) : appColors.black }]}>{title}</Text>
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  button: {
    minHeight: moderateScale(48),
    justifyContent: 'center',
    paddingHorizontal: moderateScale(14),
    borderWidth: 1,
    borderRadius: moderateScale(24),
  },
  title: { ...commonFonts.textMediumDp14Black, textAlign: 'center' },
});
