import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getFlightLogMessage, getFlightLogsRequireUploading } from '@/features/flightLogs/selectors';
import { FlightLogMessage } from '@/features/flightLogs/types';

const FILLS: Record<FlightLogMessage, string> = {
  [FlightLogMessage.FAIL]: appColors.redLighter,
  [FlightLogMessage.SUCCESS]: appColors.green3,
  [FlightLogMessage.UPLOADING]: appColors.brandPrimaryDarker,
};

/** A strip below the header that shows the state of the upload of flight logs. */
export const FlightLogUploading = () => {
  const isWaiting = useSelector(getFlightLogsRequireUploading).length > 0;
  const message = useSelector(getFlightLogMessage);
  if (!isWaiting || !message) return null;
  const backgroundColor = FILLS[message] ?? appColors.white;
  return (
    <View style={[styles.strip, { backgroundColor }]}>
      <Text style={[styles.text, { color: getTextColorOnFill(backgroundColor) }]}>{message}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  strip: { width: '100%', paddingVertical: moderateScale(4) },
  text: { ...commonFonts.textRegularDp12Black, textAlign: 'center' },
});
