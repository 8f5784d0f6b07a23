import type { ImageStyle } from 'react-native';

export type RemoteImageProps = {
  uri: string;
  /** Sent with the request. */
  headers: Record<string, string>;
  resizeMode: 'cover' | 'contain' | 'stretch';
  style?: ImageStyle;
  label: string;
  onLoadStart?: () => void;
  onLoad?: () => void;
  onError?: () => void;
  /** After success as well as after an error. */
  onLoadEnd?: () => void;
};
