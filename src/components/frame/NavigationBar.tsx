import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { keyboard } from '@/platform/keyboard';
import { BackButton } from '../buttons/BackButton';
import { useWindow } from '../hooks/useWindow';
import { commonFonts } from '../styles/fonts';

type Props = {
  window?: { width: number; height: number };
  header?: string;
  onBack?: () => void;
  hideComponentOnLeft?: boolean;
  customComponentOnRight?: ReactNode;
  customWrapperStyle?: StyleProp<ViewStyle>;
  customLeftComponentStyle?: StyleProp<ViewStyle>;
  customHeaderComponentStyle?: StyleProp<ViewStyle>;
  customRightComponentStyle?: StyleProp<ViewStyle>;
};

export const NavigationBar = ({
  window,
  header,
  onBack,
  hideComponentOnLeft,
  customComponentOnRight,
  ...custom
}: Props) => {
  const { isLandscape } = useWindow();
  const height = (window?.height ?? 0) * (isLandscape ? 0.14 : 0.07);
  return (
    <View style={[styles.bar, { height }, custom.customWrapperStyle]}>
      <View style={[styles.side, custom.customLeftComponentStyle]}>
        {!hideComponentOnLeft && (
          <BackButton
            color={appColors.black}
            hitSlop={50}
            onPressIn={keyboard.dismiss}
            onPress={onBack}
            style={styles.back}
          />
        )}
      </View>
      <View style={[styles.header, custom.customHeaderComponentStyle]}>
        <Text accessibilityRole="header" numberOfLines={2} adjustsFontSizeToFit style={styles.title}>
          {header}
        </Text>
      </View>
      <View style={[styles.side, custom.customRightComponentStyle]}>{customComponentOnRight}</View>
    </View>
  );
};

const styles = StyleSheet.create({
  bar: {
    width: '100%',
    paddingHorizontal: '5%',
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    backgroundColor: appColors.white,
  },
  side: { width: 50 },
  back: { minHeight: 48, justifyContent: 'center' },
  header: { flex: 1, justifyContent: 'center', alignItems: 'center' },
  title: { ...commonFonts.textBoldDp24Black, textAlign: 'center' },
});
