import { useEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { logException } from '@/core/logging';
import { getDeviceType } from '@/features/device/selectors';
import { orientation } from '@/platform/orientation';
import { FlightLogFrame } from '../components/FlightLogFrame';
import { FlightLogPermissions } from '../components/FlightLogPermissions';
import { LoggingStatusCard } from '../components/mode/LoggingStatusCard';
import { SummaryCard } from '../components/mode/SummaryCard';
import { cardStyles } from '../components/styles';
import { getCurrentLoggingOrgFlightLogs } from '../selectors';

/** Switches flight-logging mode on and off, and counts what it has found. */
export const FlightLoggingView = () => {
  const { isLandscape } = useWindow();
  const isTablet = useSelector(getDeviceType) === 'Tablet';
  const loggedQuantity = useSelector(getCurrentLoggingOrgFlightLogs).length;

  useEffect(() => {
    if (!isTablet) orientation.unlock().catch((failure) => logException(failure, 'FlightLoggingView'));
  }, [isTablet]);

  return (
    <FlightLogFrame title="Flight Logging">
      <ScrollView contentContainerStyle={cardStyles.stack}>
        <FlightLogPermissions />
        <View style={cardStyles.card}>
          <Text style={[styles.note, { width: isLandscape ? '95%' : '70%' }]}>
            Flight Logging works with Compatible DJI equipment and Flight Control Apps(DJI Go)
          </Text>
        </View>
        <LoggingStatusCard loggedQuantity={loggedQuantity} />
        <SummaryCard loggedQuantity={loggedQuantity} />
      </ScrollView>
    </FlightLogFrame>
  );
};

const styles = StyleSheet.create({ note: { ...commonFonts.textRegularDp14Black, textAlign: 'center' } });
