import { Circle, Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';

const { brandPrimary: blue, darkNavyBackground: navy } = appColors;

export const Man = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Circle cx={50} cy={28} r={17} fill={blue} />
    <Path d="M16 90c0-22 14-36 34-36s34 14 34 36z" fill={navy} />
  </Drawing>
);

export const DroneAndPayload = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <CraftShape color={navy} y={14} />
    <Rect x={36} y={68} width={28} height={18} rx={4} fill={blue} />
    <Path d="M50 60v10" stroke={blue} strokeWidth={5} />
  </Drawing>
);

export const Home = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Path d="M20 46h60v42H20z" fill={blue} />
    <Path
      d="M8 50 50 14l42 36"
      stroke={navy}
      strokeWidth={10}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Path d="M42 88V62h16v26z" fill="white" />
  </Drawing>
);

export const Airspace = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Path
      d="M10 82a40 40 0 0 1 80 0M27 82a23 23 0 0 1 46 0"
      stroke={blue}
      strokeWidth={6}
      strokeDasharray="9 7"
      fill="none"
    />
    <Path d="M6 88h88" stroke={navy} strokeWidth={7} strokeLinecap="round" />
    <Path
      d="M50 8c3 0 4 4 4 8v8l22 13v7l-22-6v12l7 5v6l-11-3-11 3v-6l7-5V38l-22 6v-7l22-13v-8c0-4 1-8 4-8z"
      fill={navy}
    />
  </Drawing>
);
