import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { listStyles } from '@/features/notices/components/styles';
import { SPACE } from './styles';

type Props = {
  slim?: boolean;
  showSearch: boolean;
  isConnected: boolean;
  disabled?: boolean;
  onSearch: () => void;
};

export const NotamsHeader = ({ slim, showSearch, isConnected, disabled = false, onSearch }: Props) => {
  const canSearch = isConnected && !disabled;
  const fill = canSearch ? appColors.black : appColors.gray4;
  const font = slim ? commonFonts.textMediumDp14White : commonFonts.textMediumDp16White;
  return (
    <View style={styles.header}>
      <Text accessibilityRole="header" style={slim ? commonFonts.textBoldDp16Black : listStyles.heading}>
        NOTAM
      </Text>
      {showSearch && (
        <TouchableOpacity
          accessibilityRole="button"
          testID="notams-search"
          disabled={!canSearch}
          hitSlop={SPACE}
          onPress={onSearch}
          style={[styles.pill, slim && styles.slimPill, { backgroundColor: fill }]}
        >
          <Text style={[font, { color: getTextColorOnFill(fill) }]}>Search</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

/** A low frame for a section that has hardly more than its header. */
export const NotamsSlimBox = ({ children }: { children: ReactNode }) => (
  <View style={[listStyles.section, styles.slimBox]}>{children}</View>
);

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  pill: {
    height: moderateScale(42),
    paddingHorizontal: SPACE * 2.2,
    borderRadius: SPACE * 3,
    justifyContent: 'center',
  },
  slimPill: { height: moderateScale(32), paddingHorizontal: SPACE * 1.6 },
  slimBox: { marginTop: SPACE / 2, paddingVertical: SPACE * 0.8, gap: SPACE / 2 },
});
