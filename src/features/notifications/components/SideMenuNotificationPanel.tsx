import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

/** Not built yet: lists the user's notifications. */
export const SideMenuNotificationPanel = ({ onClosePress }: { onClosePress: () => void }) => (
  <View style={styles.panel}>
    <Text accessibilityRole="header" style={commonFonts.textBoldDp20Black}>
      Notifications
    </Text>
    <Button title="Close" color={appColors.brandPrimaryDarker} onPress={onClosePress} />
  </View>
);

const styles = StyleSheet.create({
  panel: {
    flex: 1,
    gap: moderateScale(20),
    padding: moderateScale(16),
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
});
