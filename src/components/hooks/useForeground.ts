import { useEffect, useEffectEvent } from 'react';
import { appState } from '@/platform/appState';

/** Calls back each time the app returns to the foreground while the component is shown. */
export const useForeground = (callback: () => void) => {
  const onReturn = useEffectEvent(callback);
  useEffect(() => {
    let last = appState.current();
    return appState.watch((state) => {
      if (last !== 'active' && state === 'active') onReturn();
      last = state;
    });
  }, []);
};
