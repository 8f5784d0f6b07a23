import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';

const EDGE = moderateScale(10);
const SIZE = moderateScale(45);

/** The space that both buttons need at the bottom of their parent. */
export const OVERLAY_BUTTONS_HEIGHT = SIZE + 2 * EDGE;

export const OverlayBottomLeftButton = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <TouchableOpacity accessibilityRole="button" onPress={onPress} style={styles.tab}>
    <View style={styles.name}>
      <Text style={commonFonts.textMediumDp16White}>{name}</Text>
    </View>
    <View style={styles.slant} />
  </TouchableOpacity>
);

export const OverlayBottomRightButton = ({ onPress }: { onPress: () => void }) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel="Open camera"
    hitSlop={EDGE}
    onPress={onPress}
    style={styles.circle}
  >
    <IconFA type="Feather" name="camera" size={SIZE / 2} color={getTextColorOnFill(appColors.rtfColor)} />
  </TouchableOpacity>
);

const corner = { position: 'absolute', bottom: EDGE, height: SIZE } as const;
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  tab: { ...corner, left: EDGE, width: '40%', flexDirection: 'row' },
  name: { ...centred, flex: 1, backgroundColor: appColors.gray2 },
  slant: {
    marginLeft: -0.5,
    borderBottomWidth: SIZE,
    borderBottomColor: appColors.gray2,
    borderRightWidth: SIZE / 2,
    borderRightColor: appColors.transparent,
  },
  circle: {
    ...corner,
    ...centred,
    right: EDGE,
    width: SIZE,
    borderRadius: SIZE / 2,
    backgroundColor: appColors.rtfColor,
  },
});
