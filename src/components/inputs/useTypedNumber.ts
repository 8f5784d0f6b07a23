import { useState } from 'react';
import { readNumber, writeNumber } from '@/core/typedNumbers';

const isSame = (one: string, other: string) => (one === '') === (other === '') && Number(one) === Number(other);

/**
 * The text of a number field stays as it was typed: where a key were dropped, the next ones would make another number,
 * 52 of 5,2. While the text is no number, the answer is empty.
 */
export const useTypedNumber = (value: string, onChange: (value: string) => void, read = readNumber) => {
  const [typed, setTyped] = useState('');
  const isTyped = isSame(read(typed), value);
  return {
    text: isTyped ? typed : writeNumber(value),
    isUnclear: isTyped && value === '' && typed.trim() !== '',
    onChangeText: (text: string) => {
      setTyped(text);
      onChange(read(text));
    },
  };
};
