import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';
import { screenWidth } from '../styles/layout';
import { BaseTextTicker } from './BaseTextTicker';

type Props = {
  name?: string;
  /** Merged into the style of the band, whose visible part is its top border. */
  style?: StyleProp<ViewStyle>;
  fontStyle?: TextStyle;
  paddingLeft?: number;
};

type StripProps = Props & { band: ViewStyle; area: StyleProp<ViewStyle>; font: TextStyle };

const INDENT = screenWidth * 0.07;

const Strip = ({ name = '', style, fontStyle, paddingLeft = INDENT, band, area, font }: StripProps) => {
  const strip = StyleSheet.flatten([styles.band, band, style]);
  const color = getTextColorOnFill(strip.borderTopColor);
  return (
    <View style={styles.strip}>
      <View style={strip} />
      <View accessibilityRole="header" style={[styles.area, { paddingLeft }, area]}>
        <BaseTextTicker text={name} fontStyle={{ ...font, color, ...fontStyle }} />
      </View>
    </View>
  );
};

/** A title on a tab with a slanted right end. */
export const SectionHeader = (props: Props) => (
  <Strip {...props} band={styles.low} area={styles.lowArea} font={commonFonts.textRegularDp18White} />
);

/** `textWidth` is merged into the style of the title's area. */
export const SectionHeaderAdvanced = ({ textWidth, ...props }: Props & { textWidth?: StyleProp<ViewStyle> }) => (
  <Strip {...props} band={styles.high} area={[styles.highArea, textWidth]} font={commonFonts.textRegularDp20White} />
);

const styles = StyleSheet.create({
  strip: { zIndex: 1 },
  // A box without height: its thick top border is the band, which the right border cuts at a slant.
  band: {
    height: 0,
    borderTopColor: appColors.rtfColor,
    borderRightColor: appColors.transparentWhite,
    borderStyle: 'solid',
  },
  low: { width: '75%', borderTopWidth: moderateScale(45), borderRightWidth: moderateScale(31) },
  high: { width: '65%', borderTopWidth: moderateScale(60), borderRightWidth: moderateScale(41) },
  area: { overflow: 'hidden', justifyContent: 'center' },
  lowArea: {
    width: '75%',
    height: moderateScale(45),
    marginTop: -moderateScale(45),
    paddingRight: moderateScale(31),
  },
  highArea: {
    width: '65%',
    height: moderateScale(60),
    marginTop: -moderateScale(60),
    paddingRight: moderateScale(41),
  },
});
