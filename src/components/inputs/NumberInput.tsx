import { useEffect } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { appColors } from '@/core/palette';
import type { readNumber } from '@/core/typedNumbers';
import { useTypedNumber } from './useTypedNumber';

type Props = Omit<TextInputProps, 'value' | 'onChange' | 'onChangeText'> & {
  value: number | null | undefined;
  /** Null also for a text that is no number, which stays in the field in red. */
  onChange: (value: number | null) => void;
  /** Hears whether there is such a text, over which nothing may close the field. */
  onUnclearChange?: (isUnclear: boolean) => void;
  read?: typeof readNumber;
};

export const NumberInput = ({ value, onChange, onUnclearChange, read, style, ...input }: Props) => {
  const { text, isUnclear, onChangeText } = useTypedNumber(
    String(value ?? ''),
    (number) => onChange(number === '' ? null : Number(number)),
    read,
  );
  useEffect(() => onUnclearChange?.(isUnclear), [onUnclearChange, isUnclear]);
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
