import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useForeground } from '@/components/hooks/useForeground';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { checkFilesystemPermission, requestFilesystemPermission } from '@/features/device/service/filePermissions';

/**
 * The permission to read the files of drone apps. It is checked at first and whenever the app returns to the
 * foreground.
 */
export const useFlightLogsPermissions = () => {
  const [permissionStatus, setPermissionStatus] = useState<Awaited<ReturnType<typeof checkFilesystemPermission>>>();
  const updatePermissions = () => {
    checkFilesystemPermission().then(setPermissionStatus, () => setPermissionStatus('denied'));
  };
  const checkFirst = useEffectEvent(updatePermissions);
  useEffect(() => checkFirst(), []);
  useForeground(updatePermissions);

  return {
    permissionStatus,
    permissionDenied: permissionStatus && permissionStatus === 'denied',
    flightLogsSupported: permissionStatus && permissionStatus !== 'not_supported',
    permissionGranted: permissionStatus === 'granted',
    updatePermissions,
  };
};

type Props = {
  /** Called when the user gives the permission after it was denied. */
  onPermissionGranted?: () => void;
};

export const FlightLogPermissions = ({ onPermissionGranted }: Props) => {
  const { permissionDenied, permissionGranted } = useFlightLogsPermissions();
  const wasDenied = useRef(permissionDenied);
  const tell = useEffectEvent(() => onPermissionGranted?.());
  useEffect(() => {
    if (permissionGranted && wasDenied.current) tell();
    wasDenied.current = permissionDenied;
  }, [permissionDenied, permissionGranted]);

  if (!permissionDenied) return null;
  return (
    <TouchableOpacity accessibilityRole="button" onPress={requestFilesystemPermission} style={styles.banner}>
      <Text style={styles.text}>
        Flight Logs can't be automatically collected due to permissions. Tap to grant permissions.
      </Text>
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  banner: {
    alignSelf: 'stretch',
    justifyContent: 'center',
    minHeight: moderateScale(48),
    padding: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.warningAmber,
  },
  text: { ...commonFonts.textMediumDp14Black, color: getTextColorOnFill(appColors.warningAmber), textAlign: 'center' },
});
