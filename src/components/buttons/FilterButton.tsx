import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { commonFonts } from '../styles/fonts';
import { TouchableOpacity } from './presses';

type Props = {
  title?: string;
  onPress?: () => void;
  /** Whether this tab is the current one. */
  activated?: boolean;
  /** The colour of the text and the line while this tab is the current one. */
  statusColor?: string;
  style?: StyleProp<ViewStyle>;
  fontStyle?: StyleProp<TextStyle>;
};

export const FilterButton = ({ title, onPress, activated = false, statusColor, style, fontStyle }: Props) => (
  <TouchableOpacity
    accessibilityRole="tab"
    aria-selected={activated}
    onPress={onPress}
    style={[styles.tab, activated && { borderBottomWidth: 4, borderBottomColor: statusColor }, style]}
  >
    <Text style={[styles.title, activated && { color: statusColor }, fontStyle]}>{title}</Text>
  </TouchableOpacity>
);

const styles = StyleSheet.create({
  tab: { width: '100%', height: '100%', alignItems: 'center', justifyContent: 'center' },
  title: { ...commonFonts.textRegularDp14Default, color: appColors.buttonDisabledColor },
});
