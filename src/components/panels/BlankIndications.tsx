import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AlignedStars } from '@/assets/imgs/missionDetails/AlignedStars';
import { Stars } from '@/assets/imgs/missionDetails/Stars';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { commonFonts } from '../styles/fonts';

type Props = {
  /** The colour behind the component, which decides the colour of the texts. */
  fill?: string;
  isAlignedStars?: boolean;
  /** A low picture with `topMessage` below it, without `message`. */
  shortSection?: boolean;
  topMessage?: string;
  message?: string;
  style?: StyleProp<ViewStyle>;
};

/** Shown instead of a list or card that is empty. */
export const BlankIndications = ({
  fill,
  isAlignedStars = true,
  shortSection = false,
  topMessage,
  message,
  style,
}: Props) => {
  const Picture = isAlignedStars ? AlignedStars : Stars;
  const text = [styles.text, { color: fill ? getTextColorOnFill(fill) : appColors.gray2 }];
  if (shortSection)
    return (
      <View style={[styles.short, style]}>
        <Picture width={150} height={30} style={styles.faded} />
        <Text style={text}>{topMessage}</Text>
      </View>
    );
  return (
    <View style={[styles.full, style]}>
      {topMessage && <Text style={[text, styles.above]}>{topMessage}</Text>}
      <Picture width="60%" style={styles.picture} />
      {message && <Text style={[text, styles.below]}>{message}</Text>}
    </View>
  );
};

const styles = StyleSheet.create({
  text: { ...commonFonts.textRegularDp22Default, textAlign: 'center' },
  full: { width: '100%', alignItems: 'center' },
  above: { width: '90%', marginBottom: moderateScale(20) },
  picture: { maxWidth: moderateScale(300) },
  below: { width: '90%', marginTop: moderateScale(40) },
  short: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  faded: { opacity: 0.5 },
});
