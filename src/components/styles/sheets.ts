import { StyleSheet } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale, windowPercentage } from '@/core/sizes';
import { commonFonts } from './fonts';

/** @public */
export const commonStyles = StyleSheet.create({
  container: {
    flex: 1,
    height: '100%',
    backgroundColor: appColors.defaultBackgroundColor,
    padding: windowPercentage('width', 2),
  },
  modalContent: {
    backgroundColor: appColors.defaultBackgroundColor,
    alignSelf: 'center',
    justifyContent: 'flex-end',
    borderRadius: moderateScale(10),
    paddingVertical: moderateScale(10),
    paddingHorizontal: 0,
  },
});

export const headerStyles = StyleSheet.create({
  headerTextStyle: { ...commonFonts.textBoldDp24Black, textAlign: 'center' },
});

export const loginStyles = StyleSheet.create({
  textAuthError: { ...commonFonts.textMediumDp14Default, color: appColors.cancelRed },
  textRequiredAuthError: { ...commonFonts.textMediumDp14Default, color: appColors.requiredTextColor },
});

export const missionDetailsStyles = StyleSheet.create({
  syncStatus: {
    width: moderateScale(10),
    height: moderateScale(10),
    borderRadius: moderateScale(5),
    alignSelf: 'center',
    marginRight: moderateScale(5),
  },
});

export const documentationStyles = StyleSheet.create({
  documentContainer: { flex: 1, backgroundColor: appColors.screenBackgroundColor },
});
