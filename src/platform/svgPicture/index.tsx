import { View } from 'react-native';
import { WebView } from 'react-native-webview';
import { toImageAddress } from './address';
import type { SvgPictureProps } from './types';

/**
 * A page with the drawing as its background. A faulty drawing then shows nothing, while an `img` would show a broken
 * picture.
 */
const toPage = (svg: string) =>
  '<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1">' +
  `<style>html{height:100%;background:url("${toImageAddress(svg)}") center/contain no-repeat}</style>`;

/**
 * Draws a picture from outside in a web view. `react-native-svg` is for the app's own drawings: it would load what an
 * `image` names, and a faulty path or a `use` that contains itself would crash the app.
 */
export const SvgPicture = ({ svg, size, label }: SvgPictureProps) => (
  <View accessible accessibilityRole="image" accessibilityLabel={label} style={{ width: size, height: size }}>
    <View aria-hidden pointerEvents="none" style={{ flex: 1 }}>
      <WebView source={{ html: toPage(svg) }} javaScriptEnabled={false} scrollEnabled={false} />
    </View>
  </View>
);
