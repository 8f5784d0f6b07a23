import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';

const centred = { justifyContent: 'center', alignItems: 'center' } as const;
const leading = { justifyContent: 'center', alignItems: 'flex-start' } as const;

export const CARD_RADIUS = moderateScale(10);
export const ROW_HEIGHT = moderateScale(70);

export const styles = StyleSheet.create({
  box: {
    ...elevationShadowStyle(3),
    width: '95%',
    alignSelf: 'center',
    marginVertical: moderateScale(5),
    borderRadius: CARD_RADIUS,
    borderWidth: 1,
    borderColor: appColors.gray5,
    backgroundColor: appColors.white,
  },
  missionDetailContainer: { flexDirection: 'row', height: ROW_HEIGHT },
  header: { flex: 1.5, ...centred },
  divider: { width: 1, marginVertical: moderateScale(8), backgroundColor: appColors.white },
  dividerBlack: { width: 1, marginVertical: moderateScale(8), backgroundColor: appColors.black },
  body: { flex: 2.5, ...leading, paddingHorizontal: moderateScale(10) },
  cautionContainer: { flexDirection: 'row', height: ROW_HEIGHT },
  cautionImageContainer: { flex: 1, alignItems: 'center', justifyContent: 'flex-start' },
  cautionTextContainer: { flex: 2.5, ...leading, paddingRight: moderateScale(4) },
  messageIcon: { width: moderateScale(60), height: moderateScale(60), ...centred },
  cautionImage: { width: moderateScale(60), height: moderateScale(60), alignSelf: 'center' },
  status: { borderRadius: moderateScale(10), paddingHorizontal: moderateScale(4), paddingVertical: moderateScale(2) },
  currentStatus: { backgroundColor: appColors.preDepartureGreen },
});

export const fonts = StyleSheet.create({
  date: { ...commonFonts.textMediumDp20White, textAlign: 'center' },
  dateBlack: { ...commonFonts.textMediumDp20Black, textAlign: 'center' },
  time: { ...commonFonts.textMediumDp14White, textAlign: 'center' },
  timeBlack: { ...commonFonts.textMediumDp14Black, textAlign: 'center' },
  header: commonFonts.textMediumDp20White,
  headerBlack: commonFonts.textMediumDp20Black,
  subheader: commonFonts.textMediumDp14White,
  subheaderBlack: commonFonts.textMediumDp14Black,
  cautionText: commonFonts.textMediumDp12Black,
  statusText: commonFonts.textMediumDp12Black,
});
