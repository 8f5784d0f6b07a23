import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

const card = { width: '90%', alignSelf: 'center', borderRadius: moderateScale(10), borderWidth: 2 } as const;

export const FlightNotesStyles = StyleSheet.create({
  container: {
    ...card,
    minHeight: moderateScale(70),
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: moderateScale(16),
    borderColor: appColors.transparent,
    backgroundColor: appColors.screenBackgroundColor,
  },
  selected: { borderColor: appColors.onGroundColor },
  label: { ...commonFonts.textRegularDp16Black, flex: 1 },
});

export const FlightNotesItemStyles = StyleSheet.create({
  panel: { ...card, overflow: 'hidden', borderColor: appColors.onGroundColor },
  content: { padding: moderateScale(12), gap: moderateScale(12) },
  subTitle: { ...commonFonts.textMediumDp16Black, textAlign: 'center' },
  fontSmall: { ...commonFonts.textRegularDp12Black, textAlign: 'center' },
  choices: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: moderateScale(8) },
  half: { flex: 1 },
  done: { borderRadius: 0 },
});
