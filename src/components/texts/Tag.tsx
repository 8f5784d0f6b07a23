import { StyleSheet, Text } from 'react-native';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';

/** A word on a coloured ground, readable in the sun. */
export const Tag = ({ text, color }: { text: string; color: string }) => (
  <Text style={[styles.tag, { backgroundColor: color, color: getTextColorOnFill(color) }]}>{text}</Text>
);

const styles = StyleSheet.create({
  tag: {
    ...commonFonts.textBoldDp12Black,
    alignSelf: 'flex-start',
    paddingVertical: moderateScale(1),
    paddingHorizontal: moderateScale(6),
    borderRadius: moderateScale(4),
    overflow: 'hidden',
  },
});
