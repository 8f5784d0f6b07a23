import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { appColors } from '@/core/palette';
import type { readNumber } from '@/core/typedNumbers';
import { type UnclearListener, useTypedNumber } from './useTypedNumber';

type Props = Omit<TextInputProps, 'value' | 'onChange' | 'onChangeText'> & {
  value: number | null | undefined;
  /** Text that is not a number stays in the field, in red, and the previous number is kept. */
  onChange: (value: number | null) => void;
  onUnclearChange?: UnclearListener;
  read?: typeof readNumber;
};

export const NumberInput = ({ value, onChange, onUnclearChange, read, style, ...input }: Props) => {
  const { text, isUnclear, onChangeText } = useTypedNumber({
    value: String(value ?? ''),
    onChange: (number) => onChange(number === '' ? null : Number(number)),
    onUnclearChange,
    read,
  });
  return (
    <TextInput
      keyboardType="numeric"
      returnKeyType="done"
      disableFullscreenUI
      {...input}
      value={text}
      onChangeText={onChangeText}
      style={[style, isUnclear && styles.unclear]}
    />
  );
};

const styles = StyleSheet.create({ unclear: { color: appColors.requiredTextColor } });
