import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getHasUsableGpsFix } from '@/features/device/selectors';
import { getLinkState } from '../../../rules/fields/location';

type Props = { disabled: boolean; gpsCheckTimedOut: boolean; onPress: () => Promise<void>; onRetryGps: () => void };

export const UseCurrentLocationLink = ({ disabled, gpsCheckTimedOut, onPress, onRetryGps }: Props) => {
  const [isBusy, setBusy] = useState(false);
  const hasFix = useSelector(getHasUsableGpsFix);
  const { text, action } = getLinkState({ isBusy, hasFix, hasTimedOut: gpsCheckTimedOut });
  const isEnabled = Boolean(action) && !disabled;

  const press = () => {
    if (action === 'retry') return onRetryGps();
    const end = () => setBusy(false);
    setBusy(true);
    onPress().then(end, end);
  };

  return (
    <TouchableOpacity accessibilityRole="button" disabled={!isEnabled} onPress={press} style={styles.link}>
      <Text style={isEnabled ? styles.enabled : styles.disabled}>{text}</Text>
    </TouchableOpacity>
  );
};

const color = appColors.brandPrimaryDarker;

const styles = StyleSheet.create({
  link: { justifyContent: 'center', minHeight: moderateScale(44), paddingHorizontal: moderateScale(10) },
  enabled: { ...commonFonts.textMediumDp14Black, color, textDecorationLine: 'underline' },
  disabled: { ...commonFonts.textRegularDp14Black, color, opacity: 0.4 },
});
