import { StyleSheet, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getRadiusFlightAreaCenter } from '../../rules/radiusEditing';

const SIZE = moderateScale(30);
const SPOT = moderateScale(16);

/**
 * The pin at the centre of the template, the circle that stays in place on the screen while the map moves under it.
 */
export const RadiusModeAsserts = () => {
  const { width, height } = useWindow();
  const { x, y } = getRadiusFlightAreaCenter(width, height);
  return (
    <View pointerEvents="none" testID="template-pin" style={[styles.pin, { left: x - SIZE / 2, top: y - SIZE }]}>
      <View style={styles.spot} />
      <IconFA type="FontAwesome6" name="map-pin" size={SIZE} color={appColors.black} />
    </View>
  );
};

const styles = StyleSheet.create({
  pin: { position: 'absolute', width: SIZE, height: SIZE, alignItems: 'center' },
  spot: {
    position: 'absolute',
    top: SIZE - SPOT / 2,
    width: SPOT,
    height: SPOT,
    borderRadius: SPOT / 2,
    opacity: 0.25,
    backgroundColor: appColors.black,
  },
});
