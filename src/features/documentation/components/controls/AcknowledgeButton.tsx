import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { fonts, styles } from './styles';

type BarProps = { color: string; onAcknowledge: () => void; style?: StyleProp<ViewStyle> };

export const AcknowledgeBar = ({ color, onAcknowledge, style }: BarProps) => (
  <TouchableOpacity
    accessibilityRole="button"
    onPress={onAcknowledge}
    style={[styles.acknowledge, { backgroundColor: color }, style]}
  >
    <Text style={[fonts.acknowledge, { color: getTextColorOnFill(color) }]}>Acknowledge</Text>
  </TouchableOpacity>
);

type Props = BarProps & {
  isAcknowledged: boolean;
  /** The number of repetitions of the section that are not accepted yet. */
  unAcknowledged: number;
};

/**
 * Shown below a repetition of a section. The button acknowledges it; after that, a reminder shows how many others are
 * left.
 */
export const AcknowledgeButton = ({ isAcknowledged, unAcknowledged, ...bar }: Props) => {
  if (!isAcknowledged) return <AcknowledgeBar {...bar} />;
  if (unAcknowledged === 0) return null;
  return (
    <View style={[styles.acknowledge, styles.reminder]}>
      <IconFA name="exclamation-triangle" size={moderateScale(25)} color={appColors.black} />
      <Text style={fonts.reminder}>{`Swipe to review additional controls (${unAcknowledged})`}</Text>
    </View>
  );
};
