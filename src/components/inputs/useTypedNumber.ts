import { useEffect, useEffectEvent, useState } from 'react';
import { readNumber, writeNumber } from '@/core/typedNumbers';

const isSame = (one: string, other: string) => (one === '') === (other === '') && Number(one) === Number(other);

export type UnclearListener = (isUnclear: boolean) => void;

type Field = {
  value: string;
  onChange: (value: string) => void;
  /** Hears when a text that is no number comes, and when it goes, also with the field. Nobody may pass over it. */
  onUnclearChange?: UnclearListener;
  read?: typeof readNumber;
};

/**
 * The text of a number field stays as it was typed: where a key were dropped, the next ones would make another number,
 * 52 of 5,2. While the text is no number, the answer is empty.
 */
export const useTypedNumber = ({ value, onChange, onUnclearChange, read = readNumber }: Field) => {
  const [typed, setTyped] = useState('');
  const isTyped = isSame(read(typed), value);
  const isUnclear = isTyped && value === '' && typed.trim() !== '';
  const tell = useEffectEvent((isNow: boolean) => onUnclearChange?.(isNow));
  useEffect(() => {
    if (!isUnclear) return;
    tell(true);
    return () => tell(false);
  }, [isUnclear]);
  return {
    text: isTyped ? typed : writeNumber(value),
    isUnclear,
    onChangeText: (text: string) => {
      setTyped(text);
      onChange(read(text));
    },
  };
};
