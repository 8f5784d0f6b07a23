import { StyleSheet, Text, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts, commonSize } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { PrivacyConsent } from '@/features/settings/components/PrivacyConsent';
import { deviceInfo } from '@/platform/deviceInfo';

const REASON =
  'Aerowynd requires your precise GPS location to check real-time airspace conditions, verify your drone flight operations, and record compliance data during active flights.';
const REASON_IN_BACKGROUND =
  " During a flight, your location keeps being recorded when you switch to another app, such as your drone's flight app.";

const CHOICES = {
  ios: '- Select "Allow While Using App" or "Always Allow"',
  android: '- Select "While using the app", then "Allow all the time" so flights keep recording in the background',
};

/**
 * Tells the user what to answer when the system asks for permissions. In landscape the privacy consent is beside that
 * text, as below it nobody would see it.
 */
export const PermissionPreLogin = () => {
  const { os } = deviceInfo;
  const { isLandscape } = useWindow();
  const column = isLandscape && styles.column;
  const size = isLandscape && commonSize.dp14;
  return (
    <View style={[styles.block, isLandscape && styles.sideways]}>
      <View style={[styles.block, column]}>
        <Text style={[styles.text, size]}>{os === 'android' ? REASON + REASON_IN_BACKGROUND : REASON}</Text>
        <Text style={[styles.text, size]}>When prompted by your device:</Text>
        {CHOICES[os] && <Text style={[commonFonts.textBoldDp16Black, size]}>{CHOICES[os]}</Text>}
        <Text style={[commonFonts.textBoldDp16Black, size]}>- Select "Precise Location" if the option appears</Text>
      </View>
      <View style={styles.divider} />
      <View style={column}>
        <PrivacyConsent textColor={appColors.overDueGrey} />
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  block: { gap: moderateScale(14) },
  text: { ...commonFonts.textMediumDp18Default, color: appColors.overDueGrey },
  sideways: { flexDirection: 'row' },
  column: { flex: 1, gap: moderateScale(8) },
  divider: { minWidth: 1, minHeight: 1, backgroundColor: '#d4d4d4' },
});
