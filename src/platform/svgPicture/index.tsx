import { Component, type ReactNode } from 'react';
import { View } from 'react-native';
import { SvgCss } from 'react-native-svg/css';
import type { SvgPictureProps } from './types';

/** The library catches what its parser throws, but not what an element throws at a bad attribute. */
class EmptyOnFailure extends Component<{ children: ReactNode }> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}

/** Without a view box a drawing is cut off instead of scaled. */
const missingViewBox = (svg: string) => {
  const root = /<svg\b[^>]*>/.exec(svg)?.[0] ?? '';
  const width = /\swidth=["']([\d.]+)(?:px)?["']/.exec(root)?.[1];
  const height = /\sheight=["']([\d.]+)(?:px)?["']/.exec(root)?.[1];
  return width && height && !root.includes('viewBox') ? { viewBox: `0 0 ${width} ${height}` } : {};
};

export const SvgPicture = ({ svg, size, label }: SvgPictureProps) => (
  <View accessible accessibilityRole="image" accessibilityLabel={label} style={{ width: size, height: size }}>
    <EmptyOnFailure key={svg}>
      <SvgCss xml={svg} override={{ width: size, height: size, ...missingViewBox(svg) }} onError={() => {}} />
    </EmptyOnFailure>
  </View>
);
