import { Circle, G, Path, Rect } from 'react-native-svg';
import { Drawing, type PictureProps } from '../picture';

/** A four-rotor craft seen from the front, 100 wide and 60 high, as part of a larger picture. */
export const CraftShape = ({
  color,
  x = 0,
  y = 0,
  scale = 1,
}: {
  color: string;
  x?: number;
  y?: number;
  scale?: number;
}) => (
  <G transform={`translate(${x} ${y}) scale(${scale})`}>
    <Path
      d="M5 12h34M61 12h34M22 12v14M78 12v14M22 26h56M40 34l-9 20M60 34l9 20"
      stroke={color}
      strokeWidth={5}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Rect x={34} y={18} width={32} height={18} rx={8} fill={color} />
    <Circle cx={50} cy={44} r={6} fill={color} />
  </G>
);

export const Craft = ({ color = 'white', ...props }: PictureProps) => (
  <Drawing size={[100, 60]} {...props}>
    <CraftShape color={color} />
  </Drawing>
);
