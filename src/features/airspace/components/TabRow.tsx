import { StyleSheet, View } from 'react-native';
import { FilterButton } from '@/components/buttons/FilterButton';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { TabButton } from '../rules/labels';

type Props = { tabs: TabButton[]; openIndex: number; onPress: (index: number) => void };

export const TabRow = ({ tabs, openIndex, onPress }: Props) => (
  <View accessibilityRole="tablist" style={styles.row}>
    {tabs.map(({ title, width, index }) => (
      <View key={title} style={{ flex: width }}>
        <FilterButton
          title={title}
          activated={index === openIndex}
          statusColor={appColors.black}
          fontStyle={[
            index === openIndex ? commonFonts.textBoldDp16Black : commonFonts.textMediumDp12Gray2,
            styles.title,
          ]}
          onPress={() => onPress(index)}
        />
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    width: '100%',
    height: moderateScale(54),
    borderBottomWidth: 1,
    borderColor: appColors.gray5,
  },
  title: { textAlign: 'center', paddingHorizontal: moderateScale(6) },
});
