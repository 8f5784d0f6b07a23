import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { NumberInput } from '@/components/inputs/NumberInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { OptionButton } from './OptionButton';

type Props = { unit: 'ft' | 'm'; initial?: number | null; onCancel: () => void; onSave: (entered: number) => void };

export const ManualEntry = ({ unit, initial, onCancel, onSave }: Props) => {
  const [value, setValue] = useState(initial || null);
  const [isUnclear, setUnclear] = useState(false);
  return (
    <>
      <View style={styles.row}>
        <Text style={commonFonts.textMediumDp14Black}>Manually Enter</Text>
        <NumberInput
          accessibilityLabel="Manually Enter"
          maxLength={10}
          selectTextOnFocus
          value={value}
          onChange={setValue}
          onUnclearChange={setUnclear}
          style={styles.field}
        />
        <Text style={commonFonts.textMediumDp14Black}>{unit}</Text>
      </View>
      <OptionButton isHalf title="Cancel" color={appColors.cancelGray} onPress={onCancel} />
      <OptionButton isHalf isFilled title="Save" disabled={isUnclear} onPress={() => onSave(Math.trunc(value ?? 0))} />
    </>
  );
};

const styles = StyleSheet.create({
  row: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  field: {
    ...commonFonts.textMediumDp18Black,
    flex: 1,
    minWidth: 0,
    height: moderateScale(48),
    paddingHorizontal: moderateScale(12),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.inputBackground,
    textAlign: 'right',
  },
});
