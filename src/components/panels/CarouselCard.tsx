import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { SectionHeader } from '../texts/SectionHeader';

type Props = {
  header?: string;
  headerBackgroundColor?: string;
  children?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  headerStyle?: StyleProp<ViewStyle>;
};

/** A page of a row that is swiped sideways. */
export const CarouselCard = ({
  header,
  headerBackgroundColor = appColors.rtfColor,
  children,
  containerStyle,
  headerStyle,
}: Props) => (
  <View style={[styles.card, containerStyle]}>
    <View style={styles.header}>
      <SectionHeader name={header} style={[styles.band, { borderTopColor: headerBackgroundColor }, headerStyle]} />
    </View>
    <View style={styles.content}>{children}</View>
  </View>
);

const RADIUS = moderateScale(10);

const styles = StyleSheet.create({
  card: {
    ...elevationShadowStyle(5),
    width: '100%',
    marginTop: RADIUS,
    paddingBottom: RADIUS,
    borderRadius: RADIUS,
    backgroundColor: appColors.white,
  },
  header: { position: 'absolute', top: -RADIUS, left: 0, width: '100%', zIndex: 1 },
  band: { borderTopLeftRadius: RADIUS, borderTopRightRadius: RADIUS, borderBottomLeftRadius: 0 },
  content: { width: '90%', alignSelf: 'center', marginTop: moderateScale(45) },
});
