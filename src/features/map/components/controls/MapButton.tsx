import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';

/** The space above and below each round map button. */
export const StatusIconOffset = moderateScale(5);
export const MAP_BUTTON_SIZE = moderateScale(40);

type Props = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** Whether the button looks faded. By default, it does while it is disabled. */
  isDimmed?: boolean;
  /** For a button that opens something: whether that is open. */
  isExpanded?: boolean;
  children: ReactNode;
};

export const MapButton = ({ label, onPress, disabled, isDimmed = disabled, isExpanded, children }: Props) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-expanded={isExpanded}
    disabled={disabled}
    hitSlop={StatusIconOffset}
    onPress={onPress}
    style={[styles.button, isDimmed && styles.dimmed]}
  >
    {children}
  </TouchableOpacity>
);

type IconProps = { name: string; type: string; color?: string };

export const MapButtonIcon = ({ color = appColors.missionPlanning.defaultIconColor, ...icon }: IconProps) => (
  <CircularIcon {...icon} iconColor={color} />
);

const styles = StyleSheet.create({
  button: {
    width: MAP_BUTTON_SIZE,
    height: MAP_BUTTON_SIZE,
    marginVertical: StatusIconOffset,
    borderRadius: MAP_BUTTON_SIZE / 2,
    backgroundColor: appColors.missionPlanning.defaultIconBGColor,
    ...elevationShadowStyle(5),
  },
  dimmed: { opacity: DISABLED_OPACITY },
});
