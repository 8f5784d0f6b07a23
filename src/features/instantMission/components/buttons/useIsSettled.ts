import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';

/** Longer than the gap within a double tap, shorter than it takes to read a button and aim at it. */
const SETTLING_TIME = 600;

/** Whether `shown` has stood on the screen in front for so long that a tap can be meant for it. */
export const useIsSettled = (shown: string) => {
  const isFocused = useIsFocused();
  const [settled, setSettled] = useState<string>();
  useEffect(() => {
    if (!isFocused) return;
    const timer = setTimeout(() => setSettled(shown), SETTLING_TIME);
    return () => {
      clearTimeout(timer);
      setSettled(undefined);
    };
  }, [isFocused, shown]);
  return isFocused && settled === shown;
};
