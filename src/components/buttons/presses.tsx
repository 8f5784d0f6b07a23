import { useLayoutEffect, useReducer } from 'react';
import type { GestureResponderEvent, PressableProps, TouchableOpacityProps } from 'react-native';
// biome-ignore lint/plugin/presses: the one place that may.
import { Pressable as UnguardedPressable, TouchableOpacity as UnguardedTouchableOpacity } from 'react-native';
import { sessionPart } from '@/core/session';

const screen = sessionPart(() => ({ isStale: false }));
const markDrawn = () => {
  screen().isStale = false;
};

/**
 * A busy phone holds touches back, delivers them all at once and only then redraws the screen. A second press could so
 * hit a button that has already done its work. Therefore only one press counts until the screen has been redrawn.
 */
export const usePressGuard = () => {
  const [pressCount, redraw] = useReducer((count: number) => count + 1, 0);
  // As a clean-up, it also runs when the press has removed the control.
  useLayoutEffect(() => markDrawn, [pressCount]);

  return (isRepeatable = false): boolean => {
    if (screen().isStale && !isRepeatable) return false;
    screen().isStale = true;
    redraw();
    // If this control is not drawn again, the other ones must still react.
    requestAnimationFrame(markDrawn);
    return true;
  };
};

type Guarded = {
  accessibilityRole?: string;
  onPress?: ((event: GestureResponderEvent) => void) | null;
  /**
   * Lets each of several quick presses count, as steppers and keypads need it. Checkboxes, radio buttons and switches
   * always do.
   */
  isRepeatable?: boolean;
};

const TOGGLES = ['checkbox', 'radio', 'switch'];

const useGuarded = <P extends Guarded>({ isRepeatable, onPress, ...props }: P) => {
  const mayPress = usePressGuard();
  const isMeant = isRepeatable || TOGGLES.includes(props.accessibilityRole ?? '');
  return {
    ...props,
    onPress: onPress ? (event: GestureResponderEvent) => void (mayPress(isMeant) && onPress(event)) : undefined,
  };
};

export const TouchableOpacity = (props: TouchableOpacityProps & Guarded) => (
  <UnguardedTouchableOpacity {...useGuarded(props)} />
);

export const Pressable = (props: PressableProps & Guarded) => <UnguardedPressable {...useGuarded(props)} />;
