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

const isNoNumber = (text: string, read: typeof readNumber) => text.trim() !== '' && read(text) === '';

/**
 * The text of a number field stays as it was typed: where a key were dropped, the next ones would make another number,
 * 52 of 5,2. While the text is no number, the one from before the typing stands: whoever leaves has changed nothing.
 */
export const useTypedNumber = ({ value, onChange, onUnclearChange, read = readNumber }: Field) => {
  const [{ typed, before }, setText] = useState({ typed: '', before: value });
  const isUnclear = isNoNumber(typed, read) && isSame(before, value);
  const isTyped = isUnclear || isSame(read(typed), value);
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
      const standing = isTyped ? before : value;
      setText({ typed: text, before: standing });
      onChange(isNoNumber(text, read) ? standing : read(text));
    },
  };
};
