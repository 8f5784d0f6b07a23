import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useTypedNumber } from '@/components/inputs/useTypedNumber';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { OptionButton } from './OptionButton';

type Props = { unit: 'ft' | 'm'; initial?: number | null; onCancel: () => void; onSave: (entered: number) => void };

export const ManualEntry = ({ unit, initial, onCancel, onSave }: Props) => {
  const [value, setValue] = useState(initial ? String(initial) : '');
  const { text, isUnclear, onChangeText } = useTypedNumber(value, setValue);
  return (
    <>
      <View style={styles.row}>
        <Text style={commonFonts.textMediumDp14Black}>Manually Enter</Text>
        <TextInput
          accessibilityLabel="Manually Enter"
          keyboardType="numeric"
          maxLength={10}
          selectTextOnFocus
          value={text}
          onChangeText={onChangeText}
          style={[styles.field, isUnclear && styles.unclear]}
        />
        <Text style={commonFonts.textMediumDp14Black}>{unit}</Text>
      </View>
      <OptionButton isHalf title="Cancel" color={appColors.cancelGray} onPress={onCancel} />
      <OptionButton
        isHalf
        isFilled
        title="Save"
        disabled={isUnclear}
        onPress={() => onSave(Math.trunc(Number(value)))}
      />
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
  unclear: { color: appColors.requiredTextColor },
});
