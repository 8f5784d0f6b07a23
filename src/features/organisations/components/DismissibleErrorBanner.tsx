import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { bannerStyles, LEAST_TARGET } from './bannerStyles';

type Props = {
  visible: boolean;
  organisationName?: string;
  message: string;
  onRetry: () => void;
  onDismiss: () => void;
};

const color = getTextColorOnFill(appColors.errorBannerRed);

export const DismissibleErrorBanner = ({ visible, organisationName, message, onRetry, onDismiss }: Props) => {
  if (!visible) return null;
  return (
    <View accessibilityRole="alert" style={[bannerStyles.banner, styles.banner]}>
      <View style={styles.texts}>
        {Boolean(organisationName) && (
          <Text numberOfLines={1} style={styles.boldText}>
            {organisationName}
          </Text>
        )}
        <Text numberOfLines={3} style={styles.text}>
          {message}
        </Text>
      </View>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel="Try again"
        onPress={onRetry}
        style={[bannerStyles.target, styles.retry]}
      >
        <Text style={styles.boldText}>Try again</Text>
      </TouchableOpacity>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel="Dismiss error"
        onPress={onDismiss}
        style={[bannerStyles.target, styles.dismiss]}
      >
        <IconFA type="FontAwesome6" name="xmark" size={moderateScale(14)} color={color} />
      </TouchableOpacity>
    </View>
  );
};

const styles = StyleSheet.create({
  banner: {
    minHeight: moderateScale(48),
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: moderateScale(6),
    paddingRight: 0,
    backgroundColor: appColors.errorBannerRed,
  },
  texts: { flex: 1 },
  text: { ...commonFonts.textRegularDp14White, fontSize: moderateScale(13), color },
  boldText: { ...commonFonts.textBoldDp16White, fontSize: moderateScale(13), color },
  retry: {
    marginLeft: moderateScale(8),
    paddingHorizontal: moderateScale(10),
    borderRadius: 6,
    backgroundColor: 'rgba(255,255,255,0.25)',
  },
  dismiss: { width: LEAST_TARGET, alignItems: 'center' },
});
