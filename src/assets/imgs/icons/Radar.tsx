import { Circle, Path } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

export const Radar = ({ color = 'black', ...props }: PictureProps) => (
  <Drawing size={[24, 24]} {...props}>
    <Path
      d="M19.4 4.6A10.5 10.5 0 1 1 12 1.5M16.2 7.8A6 6 0 1 1 12 6M12 12 21 3"
      stroke={color}
      strokeWidth={1.5}
      strokeLinecap="round"
      fill="none"
    />
    <Circle cx={12} cy={12} r={1.7} fill={color} />
  </Drawing>
);
