import { clamp } from 'es-toolkit';
import { type ReactNode, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, Text } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { IconBase } from '../icons/IconBase';
import { commonFonts } from '../styles/fonts';
import { Pressable, usePressGuard } from './presses';

export const SWIPE_HEIGHT = moderateScale(60);
/** The share of the rail that the knob must travel to confirm. */
const THRESHOLD = 0.99;
const RESET_DELAY = 100;

type Props = {
  /** When this key changes, the knob returns to its start. */
  renderKey?: string;
  title: string;
  /** The picture on the knob; an arrow by default. */
  thumbIconComponent?: ReactNode;
  thumbIconBackgroundColor?: string;
  /** The colour behind the rail, which is transparent. */
  fill?: string;
  onSwipeSuccess: () => void;
};

/** Whether a key or a screen reader caused the press: a browser then reports a click count of 0. */
const isWithoutPointer = ({ nativeEvent }: GestureResponderEvent) => (nativeEvent as { detail?: number }).detail === 0;

const Rail = ({ title, thumbIconComponent, thumbIconBackgroundColor, fill, onSwipeSuccess }: Props) => {
  const mayPress = usePressGuard();
  const [travel, setTravel] = useState(0);
  const offset = useSharedValue(0);
  const grip = useSharedValue(0);
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }), [offset]);

  // Measured from where the finger came down. The gesture's own translation leaves out the way before it was
  // recognised.
  const wayTo = (x: number) => clamp(x - grip.get(), 0, travel);
  const drag = Gesture.Pan()
    .withTestId(title)
    .runOnJS(true)
    .onBegin(({ absoluteX }) => grip.set(absoluteX))
    .onUpdate(({ absoluteX }) => offset.set(wayTo(absoluteX)))
    .onEnd(({ absoluteX }, isReleased) => {
      const isConfirmed = isReleased && travel > 0 && wayTo(absoluteX) >= travel * THRESHOLD;
      offset.set(withDelay(isConfirmed ? RESET_DELAY : 0, withTiming(0, { duration: 200 })));
      if (isConfirmed && mayPress()) onSwipeSuccess();
    });

  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityActions={[{ name: 'activate' }]}
      onAccessibilityAction={({ nativeEvent }) => nativeEvent.actionName === 'activate' && onSwipeSuccess()}
      onAccessibilityTap={() => onSwipeSuccess()}
      onPress={(event) => isWithoutPointer(event) && onSwipeSuccess()}
      onLayout={({ nativeEvent }) => setTravel(Math.max(0, nativeEvent.layout.width - SWIPE_HEIGHT))}
      style={styles.rail}
    >
      <Text numberOfLines={2} style={[styles.title, fill !== undefined && { color: getTextColorOnFill(fill) }]}>
        {title}
      </Text>
      <GestureDetector gesture={drag}>
        <Animated.View style={[styles.knob, { backgroundColor: thumbIconBackgroundColor }, moved]}>
          {thumbIconComponent ?? (
            <IconBase
              type="chevron-right"
              color={getTextColorOnFill(thumbIconBackgroundColor, fill ?? appColors.black)}
            />
          )}
        </Animated.View>
      </GestureDetector>
    </Pressable>
  );
};

/** Confirms only when its knob is released at the far end, so that an accidental touch does nothing. */
export const BaseSwipeButton = ({ renderKey, ...props }: Props) => <Rail key={renderKey} {...props} />;

const styles = StyleSheet.create({
  rail: { width: '100%', height: SWIPE_HEIGHT, justifyContent: 'center' },
  title: {
    ...commonFonts.textRegularDp18White,
    marginLeft: SWIPE_HEIGHT,
    paddingHorizontal: moderateScale(10),
    textAlign: 'center',
    userSelect: 'none',
  },
  knob: {
    position: 'absolute',
    left: 0,
    width: SWIPE_HEIGHT,
    height: SWIPE_HEIGHT,
    borderRadius: moderateScale(10),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
