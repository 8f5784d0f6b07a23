import { useLayoutEffect, useReducer } from 'react';
import type { GestureResponderEvent, PressableProps, TouchableOpacityProps } from 'react-native';
// biome-ignore lint/style/noRestrictedImports: the one place that may.
import { Pressable as UnguardedPressable, TouchableOpacity as UnguardedTouchableOpacity } from 'react-native';
import { sessionPart } from '@/core/session';

const screen = sessionPart(() => ({ isStale: false }));
const markDrawn = () => {
  screen().isStale = false;
};

/**
 * A busy phone keeps touches waiting, hands them all over at once and draws afterwards, so that the second of them meets
 * a button whose work is done. It is ignored: until the screen has been drawn anew, only one press counts.
 */
export const usePressGuard = () => {
  const [pressCount, redraw] = useReducer((count: number) => count + 1, 0);
  // Also when the press has removed the control.
  useLayoutEffect(() => markDrawn, [pressCount]);

  return (isRepeatable = false): boolean => {
    if (screen().isStale && !isRepeatable) return false;
    screen().isStale = true;
    redraw();
    // Should this control never be drawn again, the others must go on.
    requestAnimationFrame(markDrawn);
    return true;
  };
};

type Guarded = {
  accessibilityRole?: string;
  onPress?: ((event: GestureResponderEvent) => void) | null;
  /** For steppers and keypads, where each of several quick presses is meant. A choice that is switched on and off always is. */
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
