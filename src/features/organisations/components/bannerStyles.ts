import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

export const infoTextColour = getTextColorOnFill(appColors.syncBannerGrey);

/** The smallest button that can be pressed with gloves on. */
export const LEAST_TARGET = moderateScale(44);

export const bannerStyles = StyleSheet.create({
  banner: {
    width: '95%',
    alignSelf: 'center',
    marginVertical: moderateScale(3),
    paddingHorizontal: moderateScale(10),
    borderRadius: 6,
  },
  info: { backgroundColor: appColors.syncBannerGrey },
  infoText: { ...commonFonts.textRegularDp12White, color: infoTextColour },
  target: { minHeight: LEAST_TARGET, justifyContent: 'center' },
});
