import { useEffect, useEffectEvent, useState } from 'react';

/** A flag that falls by itself some time after it was raised. A component that has gone hears nothing of it. */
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
