import { moderateScale } from '@/core/sizes';
import { IconFA } from './IconFA';

export const BackIcon = ({ color }: { color: string }) => (
  <IconFA type="FontAwesome6" name="chevron-left" size={moderateScale(30)} color={color} />
);
