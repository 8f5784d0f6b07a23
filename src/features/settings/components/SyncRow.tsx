import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Switch } from '@/components/inputs/Switch';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getIsAutoSync } from '../selectors';

/** The switch only shows the setting: a press anywhere asks first. */
export const SyncRow = ({ onPress }: { onPress: () => void }) => {
  const isAutoSync = useSelector(getIsAutoSync);
  const label = (text: string, isChosen: boolean) => (
    <Text style={isChosen ? commonFonts.textBoldDp16Black : commonFonts.textRegularDp16Gray2}>{text}</Text>
  );
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel="Auto Sync"
      aria-checked={isAutoSync}
      onPress={onPress}
      style={styles.row}
    >
      {label('Manual Sync', !isAutoSync)}
      <View pointerEvents="none" aria-hidden>
        <Switch
          disabled
          value={isAutoSync}
          trackColor={{ false: appColors.gray3, true: appColors.brandPrimary }}
          thumbColor={appColors.white}
        />
      </View>
      {label('Auto Sync', isAutoSync)}
    </Pressable>
  );
};

const styles = StyleSheet.create({
  row: {
    minHeight: moderateScale(56),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: moderateScale(16),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
});
