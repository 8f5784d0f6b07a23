import { StyleSheet } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export const styles = StyleSheet.create({
  item: { width: '95%', alignSelf: 'center', marginTop: moderateScale(30) },
  card: { borderRadius: moderateScale(10), backgroundColor: appColors.white },
  controls: { gap: moderateScale(10), padding: moderateScale(10) },
  tab: { marginTop: -moderateScale(12) },
  wide: { width: '100%' },
  threeQuarters: { width: '75%' },
});
