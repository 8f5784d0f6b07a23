import { useEffect, useEffectEvent, useState } from 'react';
import { readNumber, writeNumber } from '@/core/typedNumbers';

const isSame = (one: string, other: string) => (one === '') === (other === '') && Number(one) === Number(other);

export type UnclearListener = (isUnclear: boolean) => void;

type Field = {
  value: string;
  onChange: (value: string) => void;
  /**
   * Called with true when the text is not a number, and with false when it is one again or the field disappears. The
   * user must not be able to go on in between.
   */
  onUnclearChange?: UnclearListener;
  read?: typeof readNumber;
};

const isNoNumber = (text: string, read: typeof readNumber) => text.trim() !== '' && read(text) === '';

/**
 * A number field keeps the text exactly as it was typed. If it dropped a key, the rest would make another number:
 * "5,2" would become 52. While the text is not a number, the value from before the typing is kept, so that leaving the
 * field then changes nothing.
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
