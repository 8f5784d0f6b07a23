import { Circle, Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';

const { brandPrimary, darkNavyBackground, rtfColor, white } = appColors;

/** A mission on a clipboard: its route and what has been checked. */
export const MissionOverview = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Rect x={16} y={12} width={68} height={82} rx={8} fill={darkNavyBackground} />
    <Rect x={23} y={22} width={54} height={65} rx={3} fill={white} />
    <Rect x={36} y={6} width={28} height={14} rx={5} fill={brandPrimary} />
    <Path
      d="M33 48c8-16 16 6 22-8 4-9 8-10 12-9"
      stroke={brandPrimary}
      strokeWidth={4}
      strokeDasharray="6 5"
      strokeLinecap="round"
      fill="none"
    />
    <Circle cx={33} cy={49} r={4.5} fill={darkNavyBackground} />
    <Circle cx={67} cy={31} r={4.5} fill={darkNavyBackground} />
    <Path
      d="M31 63l3 3 6-6M31 75l3 3 6-6"
      stroke={rtfColor}
      strokeWidth={4}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Path d="M47 63h22M47 75h16" stroke={appColors.gray4} strokeWidth={4} strokeLinecap="round" />
  </Drawing>
);
