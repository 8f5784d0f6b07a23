import { StatusBar, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { loginStyles } from '@/components/styles/sheets';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getError } from '../selectors';

/** Explains why a sign-in has failed, or that it may fail because the device's clock is wrong. */
export const ErrorHeader = ({ clockDrift }: { clockDrift: number | null }) => {
  const { width, height, isLandscape } = useWindow();
  const { top } = useSafeAreaInsets();
  const error = useSelector(getError);
  if (!clockDrift && !error) return null;

  const isDouble = Boolean(clockDrift && error);
  const size = isLandscape ? width * (isDouble ? 0.18 : 0.15) : height * (isDouble ? 0.25 : 0.2);
  return (
    <View accessibilityRole="alert" style={[styles.band, { minHeight: size }]}>
      <StatusBar barStyle="dark-content" backgroundColor={appColors.white} />
      <View style={[styles.statusBar, { top: -top, height: top }]} />
      <View style={[styles.panel, { minHeight: size }, !isLandscape && elevationShadowStyle(5)]}>
        <View style={[styles.box, { borderRadius: moderateScale((isLandscape ? width : height) * 0.05) }]}>
          <IconFA
            type="FontAwesome6"
            name="ban"
            color={appColors.redLighter}
            size={moderateScale(isLandscape ? 18 : 24)}
          />
          {Boolean(clockDrift) && (
            <Text style={styles.clock}>
              Device clock differs from server by more than 10 seconds. This may prevent login.
            </Text>
          )}
          {Boolean(error) && <Text style={styles.error}>{error}</Text>}
        </View>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  band: { zIndex: 1, backgroundColor: appColors.splashBlue },
  statusBar: { position: 'absolute', left: 0, right: 0, backgroundColor: appColors.white },
  panel: {
    padding: moderateScale(18),
    justifyContent: 'center',
    borderBottomLeftRadius: moderateScale(40),
    borderBottomRightRadius: moderateScale(40),
    backgroundColor: appColors.white,
  },
  box: { alignItems: 'center', justifyContent: 'center', gap: moderateScale(6), backgroundColor: appColors.white },
  clock: { ...commonFonts.textMediumDp14Black, textAlign: 'center' },
  error: { ...loginStyles.textRequiredAuthError, textAlign: 'center' },
});
