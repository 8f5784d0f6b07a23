import { StyleSheet } from 'react-native';
import { deviceDimensions, moderateScale } from '@/core/sizes';

/** The window's size when the app was loaded. It does not change when the device is turned. */
export const { width: screenWidth, height: screenHeight } = deviceDimensions().window;

export const flex = StyleSheet.create({
  flex_1: { flex: 1 },
  flex_1pt3: { flex: 1.3 },
  flex_2pt7: { flex: 2.7 },
  flex_Percent_20: { flex: 0.2 },
  flex_Percent_30: { flex: 0.3 },
  flex_Percent_35: { flex: 0.35 },
  flex_Percent_50: { flex: 0.5 },
  flex_Percent_65: { flex: 0.65 },
  flex_Percent_70: { flex: 0.7 },
  flex_Percent_80: { flex: 0.8 },
  row: { flexDirection: 'row' },
  row_reverse: { flexDirection: 'row-reverse' },
  column: { flexDirection: 'column' },
  flexGrow_1: { flexGrow: 1 },
  justifyCenter: { justifyContent: 'center' },
  justifySpaceBetween: { justifyContent: 'space-between' },
  alignCenter: { alignItems: 'center' },
  alignEnd: { alignItems: 'flex-end' },
  alignSelfCenter: { alignSelf: 'center' },
  alignSelfEnd: { alignSelf: 'flex-end' },
  centerChild: { justifyContent: 'center', alignSelf: 'center' },
  centerParent: { justifyContent: 'center', alignItems: 'center' },
  textCenter: { textAlign: 'center' },
});

export const width = StyleSheet.create({
  width_100: { width: '100%' },
  width_90: { width: '90%' },
  width_40: { width: '40%' },
});

/** @public */
export const margin = StyleSheet.create({
  marginBottom_7: { marginBottom: moderateScale(7) },
  marginHorizontal_2: { marginHorizontal: moderateScale(2) },
  marginHorizontal_10: { marginHorizontal: moderateScale(10) },
  marginVertical_7: { marginVertical: moderateScale(7) },
});

/** @public */
export const padding = StyleSheet.create({
  padding_7: { padding: moderateScale(7) },
  paddingHorizontal_7: { paddingHorizontal: moderateScale(7) },
  paddingVertical_5: { paddingVertical: moderateScale(5) },
});
