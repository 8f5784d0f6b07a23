import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { GAP, RADIUS } from './styles';

/** The arrow is needed on devices without a back button, because these screens cannot be swiped away. */
export const Header = ({ title, onBack }: { title: string; onBack: () => void }) => (
  <View style={styles.band}>
    <TouchableOpacity accessibilityRole="button" accessibilityLabel="Go back" onPress={onBack} style={styles.arrow}>
      <IconFA type="Feather" name="chevron-left" size={moderateScale(28)} />
    </TouchableOpacity>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
  </View>
);

const ARROW = moderateScale(48);

const styles = StyleSheet.create({
  band: {
    width: '70%',
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: GAP,
    paddingRight: GAP,
    borderTopRightRadius: RADIUS,
    borderBottomRightRadius: RADIUS,
    backgroundColor: appColors.brandPrimary,
  },
  arrow: { width: ARROW, height: ARROW, alignItems: 'center', justifyContent: 'center' },
  title: { ...commonFonts.textMediumDp18White, flex: 1, paddingVertical: GAP / 2, textAlign: 'center' },
});
