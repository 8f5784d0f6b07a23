import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { GAP } from '../styles';

const { warningControlBGColor, warningControlBorderColor, warningTextColor } = appColors.documentation;

export const hint = StyleSheet.create({
  box: {
    padding: GAP,
    gap: GAP,
    borderRadius: GAP,
    borderWidth: 1,
    borderColor: warningControlBorderColor,
    backgroundColor: warningControlBGColor,
  },
  text: { ...commonFonts.textRegularDp14Default, color: warningTextColor },
  bold: { ...commonFonts.textBoldDp14Default, color: warningTextColor },
});
