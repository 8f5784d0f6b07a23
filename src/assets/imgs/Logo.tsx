import { Path } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../picture';

const RING = 'M87.4 43.4a38 38 0 1 1-30.8-30.8';
const VANE = 'M87 13 60 75c-1.5 3.4-6.3 3.1-7.3-.5L46 54l-20.5-6.7c-3.6-1-3.9-5.8-.5-7.3z';

type MarkProps = { ring: string; vane: string };
const Mark = ({ ring, vane }: MarkProps) => (
  <>
    <Path d={RING} stroke={ring} strokeWidth={9} strokeLinecap="round" fill="none" />
    <Path d={VANE} fill={vane} />
  </>
);

/** For light backgrounds. */
export const Logo = (props: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Mark ring={appColors.darkNavyBackground} vane={appColors.brandPrimary} />
  </Drawing>
);

/** The sign of the logo in one colour, for badges and coloured backgrounds. */
export const Foreground = ({ color = 'white', ...props }: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <Mark ring={color} vane={color} />
  </Drawing>
);

/** For light backgrounds. */
export const LogoWithName = ({ label = 'Orvane', ...props }: PictureProps) => (
  <Drawing size={[400, 100]} label={label} {...props}>
    <Mark ring={appColors.darkNavyBackground} vane={appColors.brandPrimary} />
    <Path
      d="M146 31a19 19 0 1 0 .1 0zM184 69V31h14a11 11 0 0 1 0 22h-14M199 53l11 16M222 31l15 38 15-38M259 69l15-38 15 38M265 57h18M302 69V31l25 38V31M363 31h-21v38h21M342 50h18"
      stroke={appColors.darkNavyBackground}
      strokeWidth={7}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Drawing>
);
