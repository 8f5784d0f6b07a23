import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { SwitchRow } from '@/components/inputs/SwitchRow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getIsAutoSync } from '../selectors';

/** Shows whether auto sync is on. A press does not change that at once, but asks the user first. */
export const SyncRow = ({ onPress }: { onPress: () => void }) => {
  const isAutoSync = useSelector(getIsAutoSync);
  const label = (text: string, isChosen: boolean) => (
    <Text style={isChosen ? commonFonts.textBoldDp16Black : commonFonts.textRegularDp16Gray2}>{text}</Text>
  );
  return (
    <SwitchRow
      label="Auto Sync"
      before={label('Manual Sync', !isAutoSync)}
      after={label('Auto Sync', isAutoSync)}
      value={isAutoSync}
      onPress={onPress}
      style={styles.row}
    />
  );
};

const styles = StyleSheet.create({
  row: {
    minHeight: moderateScale(56),
    justifyContent: 'center',
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
});
