import Animated from 'react-native-reanimated';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { IconFA } from './IconFA';

const turning = {
  animationName: { from: { transform: [{ rotate: '0deg' }] }, to: { transform: [{ rotate: '360deg' }] } },
  animationDuration: 2000,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
} as const;

type CustomProps = {
  name?: string;
  /** Icon set of `IconFA`. */
  type?: string;
  /** Takes the place of `color` and `size`. */
  style?: { color?: string; fontSize?: number };
  color?: string;
  size?: number;
};

export const CustomSpinningIcon = ({ name = 'sync-alt', type, style, color, size }: CustomProps) => {
  const isStyled = style && Object.keys(style).length > 0;
  return (
    <Animated.View style={[{ alignSelf: 'center' }, turning]}>
      <IconFA
        type={type}
        name={name}
        color={isStyled ? style.color : color || appColors.defaultRefreshIconColor}
        size={isStyled ? (style.fontSize ?? moderateScale(20)) : size || 20}
      />
    </Animated.View>
  );
};

export const SpinningIcon = ({ size, color }: { size?: number; color?: string }) => (
  <CustomSpinningIcon type="FontAwesome5" size={size} color={color} />
);
