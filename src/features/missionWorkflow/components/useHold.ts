import { useEffect, useEffectEvent, useState } from 'react';

/** A flag that resets itself after the given time and then calls `onEnd`, unless the component has unmounted. */
export const useHold = (milliseconds: number, onEnd?: () => void) => {
  const [isHeld, setHeld] = useState(false);
  const end = useEffectEvent(() => {
    setHeld(false);
    onEnd?.();
  });
  useEffect(() => {
    if (!isHeld) return;
    const timer = setTimeout(() => end(), milliseconds);
    return () => clearTimeout(timer);
  }, [isHeld, milliseconds]);
  return [isHeld, () => setHeld(true)] as const;
};
