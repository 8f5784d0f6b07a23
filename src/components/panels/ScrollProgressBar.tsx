import { Animated, StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/sizes';

type Props = {
  /** Offset of the scroll view that the bar lies on. */
  scrollY: Animated.Value;
  contentHeight: number;
  /** The height of the part that is visible. */
  layoutHeight: number;
  onDark?: boolean;
};

const LEAST_THUMB = moderateScale(30);

/** A scroll bar that stays visible, unlike the platform's own. */
export const ScrollProgressBar = ({ scrollY, contentHeight, layoutHeight, onDark }: Props) => {
  if (contentHeight <= layoutHeight) return null;
  const height = Math.max((layoutHeight * layoutHeight) / contentHeight, LEAST_THUMB);
  const translateY = scrollY.interpolate({
    inputRange: [0, contentHeight - layoutHeight],
    outputRange: [0, layoutHeight - height],
    extrapolate: 'clamp',
  });
  return (
    <View style={styles.track}>
      <Animated.View style={[styles.thumb, onDark && styles.lightThumb, { height, transform: [{ translateY }] }]} />
    </View>
  );
};

const WIDTH = moderateScale(3);

const styles = StyleSheet.create({
  track: {
    position: 'absolute',
    top: moderateScale(8),
    bottom: moderateScale(8),
    right: moderateScale(4),
    width: WIDTH,
    borderRadius: WIDTH / 2,
    backgroundColor: 'rgba(0,0,0,0.05)',
    pointerEvents: 'none',
  },
  thumb: { width: WIDTH, borderRadius: WIDTH / 2, backgroundColor: 'rgba(0,0,0,0.3)' },
  lightThumb: { backgroundColor: 'rgba(255,255,255,0.8)' },
});
