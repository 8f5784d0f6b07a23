import { Path, Text } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';

/** Points at the button to its left and says what it does. */
export const AirspaceCheckTooltip = ({ label = 'Check airspace', ...props }: PictureProps) => (
  <Drawing size={[150, 44]} width={150} height={44} label={label} {...props}>
    <Path
      d="M20 2h120a8 8 0 0 1 8 8v24a8 8 0 0 1-8 8H20a8 8 0 0 1-8-8v-6l-9-6 9-6v-6a8 8 0 0 1 8-8z"
      fill="white"
      stroke={appColors.airspaceUnsupportedGrey}
      strokeWidth={2}
      strokeLinejoin="round"
    />
    <Text x={80} y={27} textAnchor="middle" fontFamily="Roboto-Bold" fontSize={15} fill="black">
      Check airspace
    </Text>
  </Drawing>
);
