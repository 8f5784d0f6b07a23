import { StyleSheet, Text } from 'react-native';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { getTextColorOnFill } from '@/core/textColour';
import { TouchableOpacity } from '../buttons/presses';
import type { DialogProps } from './Dialog';
import { fonts, styles } from './styles';

type Props = DialogProps & {
  /** The buttons stand one above the other on a grey pane instead of side by side on the box. */
  isStacked: boolean;
  hideRightButton?: boolean;
};

export const DialogButtons = ({ isStacked, hideRightButton, ...props }: Props) => {
  const { leftButtonText = 'No', rightButtonText = 'Yes', themeColor, rightButtonDisabled } = props;
  const shape = [styles.button, isStacked && own.stackedButton];
  return (
    <>
      {!props.hideLeftButton && (
        <TouchableOpacity
          accessibilityRole="button"
          style={[shape, isStacked && own.whiteButton]}
          onPress={() => {
            props.onLeftButtonPress?.();
            props.onCloseModal(true);
          }}
        >
          <Text style={[fonts.button, props.buttonTextStyleLeft]}>{leftButtonText}</Text>
        </TouchableOpacity>
      )}
      {!hideRightButton && (
        <TouchableOpacity
          accessibilityRole="button"
          disabled={rightButtonDisabled}
          style={[shape, { backgroundColor: themeColor }, rightButtonDisabled && own.disabled]}
          onPress={() => {
            props.onRightButtonPress?.();
            props.onCloseModal(false);
          }}
        >
          <Text style={[fonts.button, { color: getTextColorOnFill(themeColor) }, props.buttonTextStyle]}>
            {rightButtonText}
          </Text>
        </TouchableOpacity>
      )}
    </>
  );
};

const own = StyleSheet.create({
  stackedButton: { flex: 0, flexBasis: 'auto' },
  whiteButton: { backgroundColor: appColors.white },
  disabled: { opacity: DISABLED_OPACITY },
});
