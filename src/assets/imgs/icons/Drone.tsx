import { Circle, Path, Rect } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

/** Seen from above. */
export const Drone = ({ color = 'black', ...props }: PictureProps) => (
  <Drawing size={[24, 24]} {...props}>
    <Path d="M5.5 5.5l13 13M18.5 5.5l-13 13" stroke={color} strokeWidth={2} />
    {[5.5, 18.5].map((x) =>
      [5.5, 18.5].map((y) => (
        <Circle key={`${x}-${y}`} cx={x} cy={y} r={4} stroke={color} strokeWidth={1.8} fill="none" />
      )),
    )}
    <Rect x={9} y={8} width={6} height={8} rx={2} fill={color} />
  </Drawing>
);
