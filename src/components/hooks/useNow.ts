import { useEffect, useState } from 'react';
import { useForeground } from './useForeground';

const INTERVAL_MS = 60_000;

/** The current time, updated every minute and when the app returns to the foreground. */
export const useNow = () => {
  const [now, setNow] = useState(Date.now);
  const look = () => setNow(Date.now());
  useForeground(look);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), INTERVAL_MS);
    return () => clearInterval(timer);
  }, []);
  return now;
};
