import { Path } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';

const Move = ({ color = 'black', arrow, y, ...props }: PictureProps & { arrow: string; y: number }) => (
  <Drawing size={[100, 100]} {...props}>
    <CraftShape color={color} y={y} />
    <Path d={arrow} stroke={color} strokeWidth={6} strokeLinecap="round" strokeLinejoin="round" fill="none" />
  </Drawing>
);

export const DroneLift = (props: PictureProps) => (
  <Move arrow="M50 94V74M40 82l10-10 10 10M20 96h14M66 96h14" y={4} {...props} />
);
export const DroneDown = (props: PictureProps) => (
  <Move arrow="M50 5v20M40 17l10 10 10-10M16 96h68" y={32} {...props} />
);
