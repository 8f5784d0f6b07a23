import { Path } from 'react-native-svg';
import { Drawing, type PictureProps } from '../../picture';

const CLOUD = 'M29 78h44a17 17 0 0 0 3-33.7A26 26 0 0 0 26 41a18.5 18.5 0 0 0 3 37z';
const STROKE = 'M18 20l64 66';

const Cloud = ({ color, edge, ...props }: PictureProps & { edge: string }) => (
  <Drawing size={[100, 100]} {...props}>
    <Path d={CLOUD} fill={color} stroke={edge} strokeWidth={4} strokeLinejoin="round" />
    <Path d={STROKE} stroke={edge} strokeWidth={16} strokeLinecap="round" />
    <Path d={STROKE} stroke={color} strokeWidth={7} strokeLinecap="round" />
  </Drawing>
);

/** For light backgrounds. */
export const OfflineCloudBlack = (props: PictureProps) => <Cloud color="black" edge="white" {...props} />;

/** White with a dark edge, for pictures and dark discs. */
export const OfflineCloudShadow = (props: PictureProps) => <Cloud color="white" edge="#262626" {...props} />;
