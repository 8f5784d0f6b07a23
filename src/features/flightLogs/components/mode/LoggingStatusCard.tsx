import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { startFlightLogging, stopFlightLogging } from '../../actions';
import { getCurrentLoggingSyncedOrgFlightLog, getIsDeviceLogging } from '../../selectors';
import { useFlightLogsPermissions } from '../FlightLogPermissions';
import { cardStyles } from '../styles';

/**
 * Starts and stops flight-logging mode. The mode cannot be stopped until the server has every log that it has found.
 */
export const LoggingStatusCard = ({ loggedQuantity }: { loggedQuantity: number }) => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const { permissionGranted } = useFlightLogsPermissions();
  const isDeviceLogging = useSelector(getIsDeviceLogging);
  const waiting = loggedQuantity - useSelector(getCurrentLoggingSyncedOrgFlightLog).length;
  const color = waiting > 0 ? appColors.cancelRed : appColors.continueBlue;
  return (
    <View style={[cardStyles.card, isLandscape && cardStyles.row]}>
      <View
        accessible
        accessibilityLiveRegion="polite"
        accessibilityLabel={`${waiting} Flight Logs waiting to be Synced`}
        style={[flex.centerParent, isLandscape && [cardStyles.row, flex.flex_1]]}
      >
        <Text style={[styles.count, { color }]}>{waiting}</Text>
        <Text style={[styles.text, { color }]}>{'Flight Logs\n waiting to be Synced'}</Text>
      </View>
      <Button
        title={isDeviceLogging ? 'Stop Flight Logging' : 'Start Flight Logging'}
        color={appColors.brandPrimaryDarker}
        disabled={isDeviceLogging ? waiting > 0 : !permissionGranted}
        onPress={() => dispatch(isDeviceLogging ? stopFlightLogging() : startFlightLogging())}
        style={isLandscape ? flex.flex_1 : cardStyles.wide}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  count: { ...commonFonts.textBoldDp24Black, fontSize: moderateScale(80) },
  text: { ...commonFonts.textMediumDp18Black, flexShrink: 1, textAlign: 'center' },
});
