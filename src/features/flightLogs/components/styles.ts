import { StyleSheet } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const GAP = moderateScale(12);

export const cardStyles = StyleSheet.create({
  stack: { padding: GAP, gap: GAP },
  card: {
    padding: moderateScale(16),
    gap: GAP,
    alignItems: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  wide: { alignSelf: 'stretch' },
});
