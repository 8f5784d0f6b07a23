import { Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';

const { brandPrimary: blue, darkNavyBackground: navy, gray4 } = appColors;

/** The logs of a craft go through the phone into the cloud. */
export const FlightLogs = (props: PictureProps) => (
  <Drawing size={[300, 110]} {...props}>
    <CraftShape color={navy} x={4} y={30} scale={0.8} />
    <Rect x={126} y={8} width={52} height={94} rx={9} fill={navy} />
    <Rect x={132} y={18} width={40} height={70} rx={2} fill="white" />
    <Path d="M139 31h26M139 43h26M139 55h16" stroke={gray4} strokeWidth={4} strokeLinecap="round" />
    <Path
      d="M141 73l6 6 13-13"
      stroke={appColors.rtfColor}
      strokeWidth={6}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Path d="M226 76h46a16 16 0 0 0 3-31.7A25 25 0 0 0 227 42a17 17 0 0 0-1 34z" fill={blue} />
    <Path
      d="M250 68V48M241 56l9-9 9 9"
      stroke="white"
      strokeWidth={5}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Path
      d="M92 55h20M105 47l8 8-8 8M186 55h16M195 47l8 8-8 8"
      stroke={blue}
      strokeWidth={5}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Drawing>
);
