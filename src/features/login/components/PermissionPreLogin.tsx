import { StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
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

/** What to answer when the system asks. */
export const PermissionPreLogin = () => {
  const { os } = deviceInfo;
  return (
    <View style={styles.block}>
      <Text style={styles.text}>{os === 'android' ? REASON + REASON_IN_BACKGROUND : REASON}</Text>
      <Text style={styles.text}>When prompted by your device:</Text>
      {CHOICES[os] && <Text style={commonFonts.textBoldDp16Black}>{CHOICES[os]}</Text>}
      <Text style={commonFonts.textBoldDp16Black}>- Select "Precise Location" if the option appears</Text>
      <View style={styles.divider} />
      <PrivacyConsent textColor={appColors.overDueGrey} />
    </View>
  );
};

const styles = StyleSheet.create({
  block: { gap: moderateScale(14) },
  text: { ...commonFonts.textMediumDp18Default, color: appColors.overDueGrey },
  divider: { height: 1, backgroundColor: '#d4d4d4' },
});
