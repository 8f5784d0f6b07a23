import { StyleSheet, Text } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';

type Props = { text: string; stepThemeColor: string; onPress: () => void; disabled?: boolean };

export const TakePhotoButton = ({ text, stepThemeColor, onPress, disabled }: Props) => (
  <TouchableOpacity accessibilityRole="button" disabled={disabled} onPress={onPress} style={styles.card}>
    <IconFA type="Feather" name="camera" size={50} color={disabled ? appColors.gray3 : stepThemeColor} />
    <Text style={commonFonts.textMediumDp16Black}>{text}</Text>
  </TouchableOpacity>
);

const styles = StyleSheet.create({
  card: {
    ...elevationShadowStyle(3),
    alignItems: 'center',
    margin: moderateScale(10),
    padding: moderateScale(10),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
});
