import { StyleSheet } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';

export const SPACE = moderateScale(10);

export const notamStyles = StyleSheet.create({
  monospace: {
    fontFamily: deviceInfo.os === 'ios' ? 'Menlo' : 'monospace',
    fontSize: moderateScale(14),
    color: appColors.black,
  },
  note: commonFonts.textRegularDp14Gray2,
  dialogContent: { flex: 1, width: '100%', paddingHorizontal: SPACE * 1.5, paddingTop: SPACE, gap: SPACE },
});
