import { Circle, Path, Rect } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

const line = { strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const;

/** A craft with a camera under its body. */
export const Payload = ({ color = 'white', ...props }: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Path d="M5 16h30M65 16h30M20 16v14M80 16v14M20 30h60" stroke={color} strokeWidth={6} {...line} />
    <Rect x={33} y={21} width={34} height={19} rx={8} fill={color} />
    <Path d="M50 40v14" stroke={color} strokeWidth={6} />
    <Path
      d="M28 54h44a6 6 0 0 1 6 6v24a6 6 0 0 1-6 6H28a6 6 0 0 1-6-6V60a6 6 0 0 1 6-6zM50 61a11 11 0 1 0 .1 0z"
      fill={color}
      fillRule="evenodd"
    />
    <Circle cx={50} cy={72} r={5} fill={color} />
  </Drawing>
);

/** A remote controller that sends. */
export const RpStation = ({ color = 'white', ...props }: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Path d="M50 50V30" stroke={color} strokeWidth={6} {...line} />
    <Circle cx={50} cy={26} r={5} fill={color} />
    <Path
      d="M37 35a16 16 0 0 1 0-19M63 35a16 16 0 0 0 0-19M27 41a27 27 0 0 1 0-32M73 41a27 27 0 0 0 0-32"
      stroke={color}
      strokeWidth={5}
      {...line}
    />
    <Path
      d="M22 50h56c10 0 16 12 16 28 0 9-3 14-9 14-8 0-10-12-18-12H33c-8 0-10 12-18 12-6 0-9-5-9-14 0-16 6-28 16-28zM30 57a8 8 0 1 0 .1 0zM70 57a8 8 0 1 0 .1 0z"
      fill={color}
      fillRule="evenodd"
    />
    <Path d="M30 65v-5M70 65v-5" stroke={color} strokeWidth={5} {...line} />
  </Drawing>
);

/** A radio mast that sends to both sides. */
export const PayloadOperations = ({ color = 'white', ...props }: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Path
      d="M50 26 30 94M50 26l20 68M44 48h12M38 68l24-8M34 82l32-12M62 68l-24-8"
      stroke={color}
      strokeWidth={5}
      {...line}
    />
    <Circle cx={50} cy={22} r={7} fill={color} />
    <Path
      d="M35 35a20 20 0 0 1 0-27M65 35a20 20 0 0 0 0-27M23 44a34 34 0 0 1 0-40M77 44a34 34 0 0 0 0-40"
      stroke={color}
      strokeWidth={5}
      {...line}
    />
  </Drawing>
);
