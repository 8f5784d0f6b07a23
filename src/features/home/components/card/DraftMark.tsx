import { StyleSheet, Text, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

type Props = { radius?: number; interiorColor?: string; exteriorColor?: string; overDueIcon?: boolean };

const disc = (radius: number, backgroundColor: string) => ({
  width: moderateScale(radius * 2),
  height: moderateScale(radius * 2),
  borderRadius: moderateScale(radius),
  backgroundColor,
});

export const DraftMark = ({
  radius = 30,
  interiorColor = '#FFB336',
  exteriorColor = appColors.separatingLine,
  overDueIcon = false,
}: Props) => (
  <View style={[styles.disc, disc(radius, exteriorColor)]}>
    <View style={[styles.disc, disc(radius - 5, interiorColor)]}>
      <View style={[styles.band, { width: moderateScale(radius * 2 + 10), backgroundColor: interiorColor }]}>
        <Text style={[commonFonts.textBoldDp20Black, styles.text, { color: exteriorColor }]}>DRAFT</Text>
      </View>
      {overDueIcon && (
        <View style={[styles.disc, styles.overlay]}>
          <IconFA type="FontAwesome5" name="exclamation-triangle" color="#FECB1C" size={moderateScale(25)} />
        </View>
      )}
    </View>
  </View>
);

const styles = StyleSheet.create({
  disc: { alignItems: 'center', justifyContent: 'center' },
  band: { transform: [{ rotate: '335deg' }] },
  text: { textAlign: 'center' },
  overlay: { ...StyleSheet.absoluteFill, borderRadius: moderateScale(30), backgroundColor: appColors.overDueGrey },
});
