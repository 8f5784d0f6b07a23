import { StyleSheet, Text } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';

type Props = {
  label: string;
  /** Undefined if only some of the layers are selected. */
  isSelected?: boolean;
  onToggle: () => void;
  isMainLayer?: boolean;
  stepThemeColor?: string;
};

const { documentation, gray2, gray6, missionPlanning, white } = appColors;

export const LayerCheckbox = ({ label, isSelected, onToggle, isMainLayer, stepThemeColor }: Props) => {
  const isPartly = typeof isSelected !== 'boolean';
  const unselected = isMainLayer
    ? { backgroundColor: gray6, iconColor: white }
    : { backgroundColor: white, iconColor: documentation.defaultControlIconColor };
  return (
    <TouchableOpacity
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={isPartly ? 'mixed' : isSelected}
      onPress={onToggle}
      style={[styles.row, !isMainLayer && styles.subRow]}
    >
      <Text style={[isMainLayer ? commonFonts.textBoldDp14Black : commonFonts.textRegularDp14Black, styles.label]}>
        {label}
      </Text>
      <CircularIcon
        {...(isPartly ? { backgroundColor: gray6, iconColor: gray2 } : unselected)}
        name={isPartly ? 'minus' : 'check'}
        isFulfilled={isSelected === true}
        fulfilledBackgroundColor={stepThemeColor || missionPlanning.activeIconColor}
        radius={moderateScale(15)}
        iconSize={moderateScale(15)}
        style={styles.mark}
      />
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  row: {
    minHeight: moderateScale(44),
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(8),
    paddingHorizontal: moderateScale(12),
    paddingVertical: moderateScale(4),
    backgroundColor: white,
  },
  subRow: { backgroundColor: documentation.controlBackgroundColor },
  label: { flex: 1 },
  mark: { alignSelf: 'center' },
});
