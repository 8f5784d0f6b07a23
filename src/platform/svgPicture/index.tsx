import { View } from 'react-native';
import { WebView } from 'react-native-webview';
import { toImageAddress } from './address';
import type { SvgPictureProps } from './types';

/** A background that cannot be read shows nothing, where an `img` would show a broken picture. */
const toPage = (svg: string) =>
  '<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1">' +
  `<style>html{height:100%;background:url("${toImageAddress(svg)}") center/contain no-repeat}</style>`;

/**
 * Not `react-native-svg`, which is for the app's own drawings: it fetches what an `image` names, and a bad path or a
 * `use` of itself ends the app in native code, where nothing can catch it.
 */
export const SvgPicture = ({ svg, size, label }: SvgPictureProps) => (
  <View accessible accessibilityRole="image" accessibilityLabel={label} style={{ width: size, height: size }}>
    <View aria-hidden pointerEvents="none" style={{ flex: 1 }}>
      <WebView source={{ html: toPage(svg) }} javaScriptEnabled={false} scrollEnabled={false} />
    </View>
  </View>
);
