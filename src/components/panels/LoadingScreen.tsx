import { ActivityIndicator, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { Pressable } from '../buttons/presses';
import { useWindow } from '../hooks/useWindow';
import { IconFA } from '../icons/IconFA';
import { ProIcon } from '../icons/ProIcon';
import { commonFonts } from '../styles/fonts';

type Props = {
  text?: string;
  icon?: string;
  /** Icon set of `icon`. */
  type?: string;
  /** Draws a radar in place of `icon`. */
  isProIcon?: boolean;
  statusColor?: string;
  /** Leaves the navigation bar uncovered. */
  hasNavigationBar?: boolean;
  /** The spinner and the text can be pressed; the text says what that does. */
  hasError?: boolean;
  onPress?: () => void;
  /** Makes the card wider, by this share of the window's shorter side. */
  customWidth?: number;
  style?: StyleProp<ViewStyle>;
};

export const LoadingScreen = ({
  text,
  icon,
  type = 'FontAwesome',
  isProIcon,
  statusColor = appColors.continueBlue,
  hasNavigationBar,
  hasError,
  onPress,
  customWidth = 0,
  style,
}: Props) => {
  const { width, height, isLandscape } = useWindow();
  const side = Math.min(width, height);
  const below = hasNavigationBar && {
    top: height * (isLandscape ? 0.14 : 0.1),
    bottom: undefined,
    height: '80%' as const,
  };
  const message = (
    <>
      <ActivityIndicator size="large" color={statusColor} accessibilityLabel="Loading" aria-hidden={hasError} />
      <Text style={styles.text}>{text}</Text>
    </>
  );
  return (
    <View style={[styles.overlay, below]}>
      <View style={[styles.card, { width: side * (customWidth + 0.5), height: side * 0.5 }, style]}>
        {isProIcon ? (
          <View style={styles.radar}>
            <ProIcon name="radar" look="light" size={moderateScale(40)} color={statusColor} />
          </View>
        ) : (
          <IconFA name={icon} type={type} size={moderateScale(60)} color={statusColor} />
        )}
        {hasError ? (
          <Pressable accessibilityRole="button" onPress={onPress} style={styles.message}>
            {message}
          </Pressable>
        ) : (
          <View accessibilityLiveRegion="polite" style={styles.message}>
            {message}
          </View>
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, zIndex: 10, alignItems: 'center', justifyContent: 'center' },
  card: {
    ...elevationShadowStyle(5),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
  },
  radar: {
    width: moderateScale(60),
    height: moderateScale(60),
    borderRadius: moderateScale(30),
    alignItems: 'center',
    justifyContent: 'center',
  },
  message: { alignItems: 'center' },
  // Black, because the status colours would be hard to read in the sun.
  text: { ...commonFonts.textMediumDp16Black, margin: moderateScale(10), textAlign: 'center' },
});
