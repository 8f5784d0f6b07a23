import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Picture } from '@/assets/picture';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { IconFA } from '../icons/IconFA';
import { TouchableOpacity } from './presses';

type Props = {
  name?: string | Picture;
  /** Icon set of `IconFA`. */
  type?: string;
  onPress?: () => void;
  disabled?: boolean;
  /** Half of the circle's width. */
  iconSize?: number;
  backgroundColor?: string;
  iconColor?: string;
  /** The button's purpose, for screen readers; by default the icon's name. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

const LEAST_TARGET = 44;

const spokenName = (name: Props['name']) => (typeof name === 'string' ? name.replaceAll('-', ' ') : undefined);

export const IconButton = ({
  name,
  type,
  onPress,
  disabled,
  iconSize = moderateScale(20),
  backgroundColor = appColors.missionPlanning.activeIconBGColor,
  iconColor,
  accessibilityLabel = spokenName(name),
  style,
}: Props) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel={accessibilityLabel}
    disabled={disabled}
    onPress={onPress}
    hitSlop={Math.max(0, LEAST_TARGET / 2 - iconSize)}
    style={[
      styles.circle,
      disabled && styles.disabled,
      style,
      { width: iconSize * 2, height: iconSize * 2, borderRadius: iconSize, backgroundColor },
    ]}
  >
    <IconFA name={name} type={type} size={iconSize} color={iconColor || getTextColorOnFill(backgroundColor)} />
  </TouchableOpacity>
);

/** The pencil beside a value. */
export const EditButton = (props: Pick<Props, 'accessibilityLabel' | 'backgroundColor' | 'onPress'>) => (
  <IconButton type="FontAwesome" name="pencil" iconSize={moderateScale(24)} {...props} />
);

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  disabled: { opacity: DISABLED_OPACITY },
});
