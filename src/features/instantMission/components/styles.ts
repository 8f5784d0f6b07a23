import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const THEME = appColors.brandPrimaryDarker;
export const GAP = moderateScale(10);

export const shared = StyleSheet.create({
  column: { gap: GAP },
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  fill: { flex: 1 },
  label: commonFonts.textBoldDp18Black,
  box: {
    minHeight: moderateScale(52),
    justifyContent: 'center',
    paddingHorizontal: moderateScale(12),
    paddingVertical: moderateScale(6),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
  },
  /** For every button except the one for the next step. */
  outlined: { borderWidth: 2, borderColor: THEME, backgroundColor: appColors.white, paddingVertical: 0 },
  outlinedTitle: { color: THEME },
});
