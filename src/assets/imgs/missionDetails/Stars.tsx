import { G, Path } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';

type StarProps = { x: number; y: number; size: number; color: string };
/** Four points around the place (x, y). */
export const Star = ({ x, y, size, color }: StarProps) => (
  <G transform={`translate(${x} ${y}) scale(${size})`}>
    <Path d="M0-1C.12-.3.3-.12 1 0 .3.12.12.3 0 1-.12.3-.3.12-1 0-.3-.12-.12-.3 0-1z" fill={color} />
  </G>
);

const PLACES = [
  [150, 70, 34],
  [84, 40, 16],
  [224, 44, 20],
  [60, 104, 22],
  [118, 126, 12],
  [196, 122, 18],
  [250, 98, 11],
  [34, 60, 8],
  [176, 22, 9],
  [272, 26, 7],
] as const;

/** Stands where there is nothing to show. */
export const Stars = ({ color = appColors.gray4, ...props }: PictureProps) => (
  <Drawing size={[300, 150]} {...props}>
    {PLACES.map(([x, y, size]) => (
      <Star key={x} x={x} y={y} size={size} color={color} />
    ))}
  </Drawing>
);
