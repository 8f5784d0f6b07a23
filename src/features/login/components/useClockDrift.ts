import { useState } from 'react';
import { getServerTime } from '@/api/settings';

/** In seconds; beyond it the issuer may refuse a sign-in. */
const GREATEST_DRIFT = 10;

const readDrift = async () => {
  const difference = Date.now() - Date.parse(await getServerTime());
  const seconds = Math.trunc(Math.abs(difference) / 1000);
  return seconds > GREATEST_DRIFT ? seconds : null;
};

/** How far the device's clock is off, in whole seconds, when that is too far. */
export const useClockDrift = () => {
  const [clockDriftSeconds, setClockDriftSeconds] = useState<number | null>(null);

  const checkClockDrift = async () => {
    try {
      setClockDriftSeconds(await readDrift());
    } catch {} // nothing is known, so what was said stays
  };

  return { clockDriftSeconds, checkClockDrift };
};
