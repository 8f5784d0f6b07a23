import { useEffect, useState } from 'react';

/** Whether `state` has stayed the same for `time` milliseconds; never true while `state` is `false`. */
export const useHasLasted = (state: string | boolean, time: number) => {
  const [lasted, setLasted] = useState<string | true>();
  useEffect(() => {
    if (state === false) return;
    const timer = setTimeout(() => setLasted(state), time);
    return () => {
      clearTimeout(timer);
      setLasted(undefined);
    };
  }, [state, time]);
  return lasted === state;
};
