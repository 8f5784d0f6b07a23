import { Image } from 'react-native';
import type { RemoteImageProps } from './types';

/** The source is a list, because Android ignores the headers of a single one. */
export const RemoteImage = ({ uri, headers, label, ...events }: RemoteImageProps) => (
  <Image source={[{ uri, headers }]} accessible accessibilityRole="image" accessibilityLabel={label} {...events} />
);
