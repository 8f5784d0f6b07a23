import { StyleSheet } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';
import { commonFonts } from '../styles/fonts';

export const BADGE_SIZE = moderateScale(64);

/** Styles that all modals share. */
export const styles = StyleSheet.create({
  containerNoFlex: {
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: deviceInfo.os === 'ios' ? 'flex-start' : 'center',
  },
  content: {
    width: '90%',
    height: '50%',
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  badge: {
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    borderRadius: BADGE_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  imageContainer: { position: 'absolute', top: -BADGE_SIZE / 2, alignSelf: 'center', zIndex: 1 },
  defaultLogoImage: { width: '100%', height: '100%' },
  customerIcon: { width: '100%', height: '100%', alignItems: 'center', justifyContent: 'center' },
  header: { paddingTop: moderateScale(40), paddingBottom: moderateScale(20), paddingHorizontal: moderateScale(16) },
  line: { width: '100%', height: 1, backgroundColor: appColors.separatingLine },
  body: { paddingVertical: moderateScale(16), paddingHorizontal: moderateScale(16) },
  bodyText: { width: '100%' },
  childrenContainer: { flexGrow: 1, flexShrink: 1, width: '100%', alignItems: 'center' },
  buttons: { flexDirection: 'row', width: '100%', height: moderateScale(60), alignItems: 'center' },
  button: {
    flex: 1,
    minHeight: moderateScale(48),
    margin: moderateScale(6),
    paddingHorizontal: moderateScale(6),
    borderRadius: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
  },
});

export const fonts = StyleSheet.create({
  header: { ...commonFonts.textMediumDp18Black, textAlign: 'center' },
  bodyText: { ...commonFonts.textRegularDp16Black, textAlign: 'center' },
  button: { ...commonFonts.textBoldDp18Black, textAlign: 'center' },
});
