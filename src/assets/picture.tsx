import type { ComponentType, ReactNode } from 'react';
import { type DimensionValue, type StyleProp, View, type ViewStyle } from 'react-native';
import Svg from 'react-native-svg';

export type PictureProps = {
  width?: DimensionValue;
  height?: DimensionValue;
  style?: StyleProp<ViewStyle>;
  /** The colour, if the picture has only one. */
  color?: string;
  /** For screen readers, where the picture says more than the texts beside it. */
  label?: string;
};

export type Picture = ComponentType<PictureProps>;

type DrawingProps = Omit<PictureProps, 'color'> & {
  size: [width: number, height: number];
  covers?: boolean;
  children: ReactNode;
};

/** Fills its place without cropping; with `covers` it crops what does not fit. With a width alone it keeps its shape. */
export const Drawing = ({ size: [w, h], covers, label, width, height, style, children }: DrawingProps) => {
  const keepsShape = width !== undefined && height === undefined;
  const place = keepsShape ? { width, aspectRatio: w / h } : { width: width ?? '100%', height: height ?? '100%' };
  return (
    <View
      style={[place, style]}
      {...(label
        ? { accessible: true, accessibilityRole: 'image', accessibilityLabel: label }
        : { 'aria-hidden': true })}
    >
      <Svg
        width="100%"
        height="100%"
        viewBox={`0 0 ${w} ${h}`}
        preserveAspectRatio={`xMidYMid ${covers ? 'slice' : 'meet'}`}
      >
        {children}
      </Svg>
    </View>
  );
};
