import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { readManualEntry } from '../../rules/card/conditions';
import { OptionButton } from './OptionButton';

type Props = { unit: 'ft' | 'm'; initial?: number | null; onCancel: () => void; onSave: (entered: number) => void };

export const ManualEntry = ({ unit, initial, onCancel, onSave }: Props) => {
  const [value, setValue] = useState(initial ? String(initial) : '');
  return (
    <>
      <View style={styles.row}>
        <Text style={commonFonts.textMediumDp14Black}>Manually Enter</Text>
        <TextInput
          accessibilityLabel="Manually Enter"
          keyboardType="numeric"
          maxLength={10}
          selectTextOnFocus
          value={value}
          onChangeText={setValue}
          style={styles.field}
        />
        <Text style={commonFonts.textMediumDp14Black}>{unit}</Text>
      </View>
      <OptionButton isHalf title="Cancel" color={appColors.cancelGray} onPress={onCancel} />
      <OptionButton isHalf isFilled title="Save" onPress={() => onSave(readManualEntry(value))} />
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
