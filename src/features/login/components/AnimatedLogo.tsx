import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { Foreground } from '@/assets/imgs/Logo';
import { Pressable } from '@/components/buttons/presses';

type Props = {
  /** The width of the whole area; the logo's circle is smaller. */
  width: number;
  label: { text: string; containerStyle?: StyleProp<ViewStyle>; style?: StyleProp<TextStyle> };
  onPress: () => void;
};

const PULSE = {
  animationName: { from: { opacity: 0.4 }, to: { opacity: 1 } },
  animationDuration: 1200,
  animationDirection: 'alternate',
  animationIterationCount: 'infinite',
  animationTimingFunction: 'ease-in-out',
} as const;

const SONAR = {
  animationName: {
    from: { opacity: 0.6, transform: [{ scale: 1 }] },
    '30%': { opacity: 0.3, transform: [{ scale: 1.36 }] },
    to: { opacity: 0, transform: [{ scale: 2.2 }] },
  },
  animationDuration: 2400,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'ease-out',
  animationFillMode: 'backwards',
} as const;
const RING_STARTS = [0, 800, 1600];

const PRESSED = { stiffness: 1150, damping: 51, mass: 1 };
const RELEASED = { stiffness: 510, damping: 30, mass: 1 };

export const AnimatedLogo = ({ width, label, onPress }: Props) => {
  const scale = useSharedValue(1);
  const pressed = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  const diameter = width * 0.75;
  const circle = { width: diameter, height: diameter, borderRadius: diameter / 2 };

  return (
    <View style={[styles.block, { width }]}>
      {RING_STARTS.map((animationDelay) => (
        <Animated.View key={animationDelay} style={[styles.ring, circle, { ...SONAR, animationDelay }]} />
      ))}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label.text}
        onPressIn={() => scale.set(withSpring(0.88, PRESSED))}
        onPressOut={() => scale.set(withSpring(1, RELEASED))}
        onPress={onPress}
      >
        <Animated.View style={[styles.circle, circle, pressed]}>
          <Foreground width={width * 0.6} height={width * 0.6} />
          <View style={[styles.label, label.containerStyle]}>
            <Animated.Text numberOfLines={1} style={[label.style, PULSE]}>
              {label.text}
            </Animated.Text>
          </View>
        </Animated.View>
      </Pressable>
    </View>
  );
};

const styles = StyleSheet.create({
  block: { alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', pointerEvents: 'none', borderWidth: 1.5, borderColor: 'rgba(255, 255, 255, 0.35)' },
  circle: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: 'rgba(255, 255, 255, 0.25)',
    backgroundColor: 'rgba(255, 255, 255, 0.06)',
  },
  label: { position: 'absolute', alignItems: 'center' },
});
