import { type ReactNode, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

type Props = { opacity: number; duration: number; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** Fades in once; later changes of `opacity` and `duration` start no new fade. */
export const FadeInView = ({ opacity, duration, style, children }: Props) => {
  const [fade] = useState({
    animationName: { from: { opacity: 0 }, to: { opacity } },
    animationDuration: duration,
    animationTimingFunction: 'ease-in-out',
    animationFillMode: 'both',
  } as const);
  return <Animated.View style={[style, fade]}>{children}</Animated.View>;
};
