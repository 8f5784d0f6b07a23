import { Circle, Path } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

export const HousePersonLeave = ({ color = 'black', ...props }: PictureProps) => (
  <Drawing size={[24, 24]} {...props}>
    <Path d="M7.2 5 .4 11.6h1.7V19h3.5v-4.8h3.2V19h3.5v-7.4H14z" fill={color} />
    <Circle cx={19.6} cy={7.4} r={1.6} fill={color} />
    <Path
      d="M19.1 10.5l-.8 3.6 2 1.7.6 2.5M18.3 14.1l-1 2.3-1.9 1.9M19.1 10.5l-2.3 1.1-.7 1.7M19.1 10.5l1.6 2.1 1.9.6"
      stroke={color}
      strokeWidth={1.5}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Drawing>
);
