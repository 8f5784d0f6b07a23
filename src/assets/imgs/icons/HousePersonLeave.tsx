import { Circle, Path } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

export const HousePersonLeave = ({ color = 'black', ...props }: PictureProps) => (
  <Drawing size={[24, 24]} {...props}>
    <Path d="M1 11.5 8.5 4l7 6.9H13v2.6l-2.5 3.7L12 21H3.5v-9.5z" fill={color} />
    <Circle cx={18} cy={9.7} r={2} fill={color} />
    <Path
      d="M17.4 13.6l-1.2 3.7 2.6 1.7.4 3M16 18.6l-2.6 3.2M17.4 13.6l-2.9 1.7M17.6 13.7l1.8 2.2 2.6.3"
      stroke={color}
      strokeWidth={1.9}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Drawing>
);
