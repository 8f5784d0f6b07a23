import { Image } from 'react-native';
import type { RemoteImageProps } from './types';

/** Android sends the headers only of a source that stands in a list. */
export const RemoteImage = ({ uri, headers, label, ...events }: RemoteImageProps) => (
  <Image source={[{ uri, headers }]} accessible accessibilityRole="image" accessibilityLabel={label} {...events} />
);
