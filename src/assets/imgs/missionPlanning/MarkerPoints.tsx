import { Path } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';

const { activeIconColor, defaultIconColor } = appColors.missionPlanning;
const PIN = 'M20 2a17 17 0 0 1 17 17c0 11-12 17-17 31C15 36 3 30 3 19A17 17 0 0 1 20 2z';

const Pin = ({ fill, edge, ...props }: PictureProps & { fill: string; edge: string }) => (
  <Drawing size={[40, 52]} width={40} height={52} {...props}>
    <Path d={PIN} fill={fill} stroke={edge} strokeWidth={3} strokeLinejoin="round" />
  </Drawing>
);

/** A marker that has its icon, which is drawn over the pin's head. */
export const MarkerPointDone = (props: PictureProps) => <Pin fill={activeIconColor} edge="white" {...props} />;

/** A marker that still needs one. */
export const MarkerPointEdit = (props: PictureProps) => <Pin fill="white" edge={defaultIconColor} {...props} />;
