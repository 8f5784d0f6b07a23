import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

type Props = { style?: StyleProp<ViewStyle>; onPress: () => void };

export const DeleteButton = ({ style, onPress }: Props) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel="Delete photo"
    onPress={onPress}
    style={[styles.reach, style]}
  >
    <View style={styles.circle}>
      <IconFA type="Feather" name="x-circle" size={SIZE} color={appColors.white} />
    </View>
  </TouchableOpacity>
);

const SIZE = moderateScale(30);

const styles = StyleSheet.create({
  reach: { padding: moderateScale(10) },
  circle: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.cancelRed,
  },
});
