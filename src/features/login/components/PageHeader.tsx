import { StyleSheet, Text, View } from 'react-native';
import { BackButton } from '@/components/buttons/BackButton';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

export type PageHeaderProps = {
  window: { width: number; height: number };
  navigation: { goBack: () => void };
  isLandscape: boolean;
};

type Props = PageHeaderProps & { title: string };

/** The white bar above the account pages. In landscape its back button is hidden, as the page has one of its own. */
export const PageHeader = ({ title, window, navigation, isLandscape }: Props) => (
  <View style={[styles.bar, { height: window.height / 10 + moderateScale(5) }]}>
    <BackButton
      color={isLandscape ? appColors.transparent : appColors.black}
      aria-hidden={isLandscape}
      focusable={!isLandscape}
      onPress={navigation.goBack}
      style={styles.side}
    />
    <Text accessibilityRole="header" numberOfLines={1} adjustsFontSizeToFit style={styles.title}>
      {title}
    </Text>
    <View style={styles.side} />
  </View>
);

const styles = StyleSheet.create({
  bar: { minHeight: 44, flexDirection: 'row', alignItems: 'center', backgroundColor: appColors.white },
  side: { width: moderateScale(64), alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  title: { ...commonFonts.textBoldDp24Black, flex: 1, textAlign: 'center' },
});
