import { Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconCheck } from '@/components/icons/IconCheck';
import { IconCollapsed } from '@/components/icons/IconCollapsed';
import { appColors } from '@/core/palette';
import { FlightNotesStyles as styles } from './styles';

type Props = {
  label: string;
  isSelected: boolean;
  /** Whether the option's panel is closed; undefined for an option without a panel. */
  isCollapsed?: boolean;
  onPress?: () => void;
};

export const OptionCard = ({ label, isSelected, isCollapsed, onPress }: Props) => {
  const look = { isFulfilled: isSelected, fulfilledBackgroundColor: appColors.onGroundColor };
  const hasPanel = isCollapsed !== undefined;
  return (
    <TouchableOpacity
      accessibilityRole={onPress && 'button'}
      aria-expanded={hasPanel ? !isCollapsed : undefined}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.container, isSelected && styles.selected]}
    >
      <Text style={styles.label}>{label}</Text>
      <View>{hasPanel ? <IconCollapsed isCollapsed={isCollapsed} {...look} /> : <IconCheck {...look} />}</View>
    </TouchableOpacity>
  );
};
