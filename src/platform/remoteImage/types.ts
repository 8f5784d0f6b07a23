import type { ImageStyle } from 'react-native';

export type RemoteImageProps = {
  uri: string;
  headers: Record<string, string>;
  resizeMode: 'cover' | 'contain' | 'stretch';
  style?: ImageStyle;
  label: string;
  onLoadStart?: () => void;
  onLoad?: () => void;
  onError?: () => void;
  /** Called after success and after an error. */
  onLoadEnd?: () => void;
};
