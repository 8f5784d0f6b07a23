import type { TouchableOpacityProps } from 'react-native';
import { BackIcon } from '../icons/BackIcon';
import { Pressable, TouchableOpacity } from './presses';

type Props = TouchableOpacityProps & {
  color: string;
  /** Whether the arrow fades while it is pressed. */
  fades?: boolean;
};

/** The arrow at the left of a bar. */
export const BackButton = ({ color, fades, ...props }: Props) => {
  const Touchable = fades ? TouchableOpacity : Pressable;
  return (
    <Touchable accessibilityRole="button" accessibilityLabel="Back" {...props}>
      <BackIcon color={color} />
    </Touchable>
  );
};
