import type { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { TouchableOpacity } from '../buttons/presses';
import { commonFonts } from '../styles/fonts';
import { NumberInput } from './NumberInput';

type Props = {
  presets: { title: string; value: number }[];
  chosen: number | null | undefined;
  color: string;
  onChoose: (value: number) => void;
  /** The field for any other number. */
  custom: Pick<
    ComponentProps<typeof NumberInput>,
    'accessibilityLabel' | 'placeholder' | 'value' | 'onChange' | 'onUnclearChange' | 'read'
  >;
};

/** The usual values of a number, two in a row, above a field for one of the user's own. */
export const PresetChoices = ({ presets, chosen, color, onChoose, custom }: Props) => (
  <View style={styles.choices}>
    {presets.map(({ title, value }) => {
      const backgroundColor = value === chosen ? color : appColors.inputBackground;
      return (
        <TouchableOpacity
          key={value}
          accessibilityRole="radio"
          aria-checked={value === chosen}
          onPress={() => onChoose(value)}
          style={[styles.box, styles.preset, { backgroundColor }]}
        >
          <Text style={[commonFonts.textMediumDp16Black, { color: getTextColorOnFill(backgroundColor) }]}>{title}</Text>
        </TouchableOpacity>
      );
    })}
    <View style={styles.custom}>
      <Text style={commonFonts.textMediumDp16Black}>Custom</Text>
      <NumberInput
        selectTextOnFocus
        maxLength={5}
        placeholderTextColor={appColors.gray2Half}
        {...custom}
        style={[styles.box, styles.input]}
      />
    </View>
  </View>
);

const GAP = moderateScale(8);

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, paddingVertical: GAP },
  box: { height: moderateScale(48), borderRadius: moderateScale(10), backgroundColor: appColors.inputBackground },
  preset: { flexGrow: 1, flexBasis: '40%', alignItems: 'center', justifyContent: 'center' },
  custom: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: 2 * GAP },
  input: { ...commonFonts.textRegularDp16Black, flex: 1, minWidth: 0, paddingHorizontal: moderateScale(12) },
});
