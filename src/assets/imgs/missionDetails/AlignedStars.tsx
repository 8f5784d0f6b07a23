import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';
import { Star } from './Stars';

const PLACES = [
  [24, 8],
  [78, 14],
  [150, 26],
  [222, 14],
  [276, 8],
] as const;

/** Stars in one row, for low places. */
export const AlignedStars = ({ color = appColors.gray4, ...props }: PictureProps) => (
  <Drawing size={[300, 60]} {...props}>
    {PLACES.map(([x, size]) => (
      <Star key={x} x={x} y={30} size={size} color={color} />
    ))}
  </Drawing>
);
