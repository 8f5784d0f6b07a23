import { useState } from 'react';
import { getServerTime } from '@/api/settings';

/** Seconds. If the device's clock is further off, the login server may refuse a sign-in. */
const GREATEST_DRIFT = 10;

const readDrift = async () => {
  const difference = Date.now() - Date.parse(await getServerTime());
  const seconds = Math.trunc(Math.abs(difference) / 1000);
  return seconds > GREATEST_DRIFT ? seconds : null;
};

/** By how many seconds the device's clock is wrong; null if the difference is too small to matter. */
export const useClockDrift = () => {
  const [clockDriftSeconds, setClockDriftSeconds] = useState<number | null>(null);

  const checkClockDrift = async () => {
    try {
      setClockDriftSeconds(await readDrift());
    } catch {} // without an answer, the last result stays
  };

  return { clockDriftSeconds, checkClockDrift };
};
