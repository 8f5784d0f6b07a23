import { StyleSheet, Text, View } from 'react-native';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { responsiveHeight } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = {
  leftButtonText?: string;
  onLeftButtonPress?: () => void;
  rightButtonText?: string;
  onRightButtonPress?: () => void;
  rightButtonDisabled?: boolean;
  /** The colour behind the bar, which is transparent. */
  fill?: string;
};

export const FooterButtons = ({
  leftButtonText = 'Cancel',
  onLeftButtonPress,
  rightButtonText = 'Save',
  onRightButtonPress,
  rightButtonDisabled,
  fill = appColors.temporaryBackgroundColor.amandFlightRecordView,
}: Props) => {
  const label = [styles.label, { color: getTextColorOnFill(fill) }];
  return (
    <View style={styles.bar}>
      <TouchableOpacity accessibilityRole="button" onPress={onLeftButtonPress} style={styles.button}>
        <Text style={label}>{leftButtonText}</Text>
      </TouchableOpacity>
      <TouchableOpacity
        accessibilityRole="button"
        disabled={rightButtonDisabled}
        onPress={onRightButtonPress}
        style={[styles.button, rightButtonDisabled && styles.disabled]}
      >
        <Text style={label}>{rightButtonText}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = StyleSheet.create({
  // If the app starts on a phone held sideways, a tenth of the window's height is too low for a button.
  bar: { flexDirection: 'row', height: Math.max(responsiveHeight(10), 48) },
  button: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: DISABLED_OPACITY },
  label: { ...commonFonts.textMediumDp18Black, textAlign: 'center' },
});
