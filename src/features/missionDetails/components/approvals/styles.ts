import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const shared = StyleSheet.create({
  stack: { gap: moderateScale(10) },
  box: {
    padding: moderateScale(14),
    gap: moderateScale(6),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.documentation.controlBackgroundColor,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  rest: { flex: 1 },
  separator: { height: 1, backgroundColor: appColors.separatingLine },
  title: commonFonts.textBoldDp18Black,
  heading: commonFonts.textMediumDp16Black,
  text: commonFonts.textRegularDp14Black,
  bold: commonFonts.textBoldDp14Black,
  aside: commonFonts.textRegularDp14Gray2,
});
