import { Image } from 'react-native';
import type { RemoteImageProps } from './types';

export const RemoteImage = ({ uri, headers, label, ...events }: RemoteImageProps) => (
  <Image source={{ uri, headers }} accessible accessibilityRole="image" accessibilityLabel={label} {...events} />
);
