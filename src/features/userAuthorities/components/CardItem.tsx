import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import type { AuthorityCard } from '../rules/cards';

export const CardItem = ({ item }: { item: AuthorityCard }) => {
  const { formatDate } = useOrgDateFormatting();
  const [isExpanded, setExpanded] = useState(false);
  const dates = [
    { label: 'Start Date', date: item.startDate },
    { label: 'Expiry', date: item.expiryDate },
  ];

  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <Text style={styles.name}>{item.name}</Text>
        <IconButton
          name={isExpanded ? 'chevron-up' : 'chevron-down'}
          accessibilityLabel={`${isExpanded ? 'Hide' : 'Show'} the dates of ${item.name.trim()}`}
          iconSize={moderateScale(20)}
          backgroundColor={appColors.gray6}
          onPress={() => setExpanded(!isExpanded)}
        />
      </View>
      {isExpanded &&
        dates.map(({ label, date }) => (
          <View key={label} style={styles.row}>
            <Text style={commonFonts.textRegularDp16Gray2}>{label}</Text>
            <Text style={commonFonts.textMediumDp16Black}>{date ? formatDate(date) : ''}</Text>
          </View>
        ))}
    </View>
  );
};

const styles = StyleSheet.create({
  card: {
    ...elevationShadowStyle(3),
    gap: moderateScale(10),
    padding: moderateScale(14),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: moderateScale(12) },
  name: { ...commonFonts.textBoldDp18Black, flex: 1, alignSelf: 'center' },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: moderateScale(12) },
});
