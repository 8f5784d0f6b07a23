import { StyleSheet, Text } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

type Props = {
  title: string;
  onPress: () => void;
  /** Whether this is the current choice; undefined for a button that is not a choice. */
  selected?: boolean;
  isFilled?: boolean;
  isHalf?: boolean;
  disabled?: boolean;
  /** The text colour while the button is not filled. */
  color?: string;
};

const { brandPrimaryDarker, continueBlue, white } = appColors;

export const OptionButton = ({ title, selected, isFilled = selected, isHalf, color, ...touch }: Props) => (
  <TouchableOpacity
    {...touch}
    accessibilityRole={selected === undefined ? 'button' : 'radio'}
    aria-checked={selected}
    style={[styles.button, isHalf && styles.half, isFilled && styles.filled, touch.disabled && styles.disabled]}
  >
    <Text
      style={[styles.title, { color: isFilled ? getTextColorOnFill(brandPrimaryDarker) : (color ?? continueBlue) }]}
    >
      {title}
    </Text>
  </TouchableOpacity>
);

export const optionStyles = StyleSheet.create({
  label: { ...commonFonts.textMediumDp14Default, width: '100%', textAlign: 'center' },
});

const styles = StyleSheet.create({
  button: {
    width: '100%',
    minHeight: moderateScale(48),
    justifyContent: 'center',
    padding: moderateScale(6),
    borderRadius: moderateScale(10),
    borderWidth: 1,
    borderColor: continueBlue,
    backgroundColor: white,
  },
  half: { width: '48%' },
  filled: { borderColor: white, backgroundColor: brandPrimaryDarker },
  disabled: { opacity: DISABLED_OPACITY },
  title: { ...commonFonts.textMediumDp14Black, textAlign: 'center' },
});
