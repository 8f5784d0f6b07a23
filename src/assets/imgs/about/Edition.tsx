import { Circle, Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';

/** The card of the app's edition. */
export const Edition = (props: PictureProps) => (
  <Drawing size={[300, 160]} {...props}>
    <Rect width={300} height={160} rx={14} fill="#BFE0FA" />
    <Path
      d="M0 120l62-48 44 34 58-58 62 58 34-22 40 34v28a14 14 0 0 1-14 14H14a14 14 0 0 1-14-14z"
      fill={appColors.brandPrimary}
    />
    <Path
      d="M0 134c60-26 100 8 160-8s100-12 140 2v18a14 14 0 0 1-14 14H14a14 14 0 0 1-14-14z"
      fill={appColors.darkNavyBackground}
    />
    <CraftShape color={appColors.darkNavyBackground} x={168} y={14} scale={0.9} />
  </Drawing>
);

export const StarBadge = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Circle cx={50} cy={50} r={47} fill={appColors.vividGoldenYellow} stroke="white" strokeWidth={6} />
    <Path d="M50 20l9 19 21 3-15 15 4 21-19-10-19 10 4-21-15-15 21-3z" fill={appColors.darkNavyBackground} />
  </Drawing>
);
