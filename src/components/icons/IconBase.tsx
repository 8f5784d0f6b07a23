import { moderateScale } from '@/core/sizes';
import { IconFA } from './IconFA';

/** `type` is the name of a Feather icon. */
type Props = { type: string; color?: string | null; size?: number | null };

export const IconBase = ({ type, color, size }: Props) => (
  <IconFA type="Feather" name={type} color={color ?? 'black'} size={size ?? moderateScale(20)} />
);
