import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/buttons/Button';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';

export const GAP = moderateScale(12);

/** Fills an overlay, clear of the system's bars. */
export const Sheet = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => {
  const { top, right, bottom, left } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  return <View style={[styles.sheet, insets, style]}>{children}</View>;
};

export const ListHeading = ({ text }: { text: string }) => (
  <View style={styles.heading}>
    <Text accessibilityRole="header" style={styles.headingText}>
      {text}
    </Text>
    <View style={styles.line} />
  </View>
);

export const NoEntries = () => <BlankIndications isAlignedStars={false} style={styles.blank} />;

type OptionProps = {
  title: string;
  icon: ReactNode;
  disabled?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

export const OptionButton = ({ icon, style, ...button }: OptionProps) => (
  <Button {...button} color={appColors.white} style={[styles.option, style]} titleStyle={styles.optionTitle}>
    {icon}
  </Button>
);

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: appColors.white },
  heading: { flexDirection: 'row', alignItems: 'center', gap: GAP, paddingVertical: moderateScale(8) },
  headingText: { ...commonFonts.textBoldDp14Gray1, flexShrink: 1 },
  line: { flex: 1, height: 1, backgroundColor: appColors.separatingLine },
  blank: { flex: 1, justifyContent: 'center', overflow: 'hidden' },
  option: {
    ...elevationShadowStyle(3),
    height: moderateScale(48),
    justifyContent: 'center',
    gap: moderateScale(6),
    paddingVertical: 0,
    paddingHorizontal: moderateScale(6),
  },
  optionTitle: { ...commonFonts.textMediumDp14Black, flexShrink: 1 },
});
