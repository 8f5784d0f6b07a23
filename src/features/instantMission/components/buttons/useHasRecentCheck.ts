import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import type { LngLat } from '@/features/map/types';
import { isCheckedAt } from '../../rules/instantCheck';
import { getInstantMissionAirspaceCheckParameters } from '../../selectors';

/** A checker that runs stores new parameters at least every two minutes, also without a connection. */
const CHECK_LIFE = 5 * 60_000;

/** A mission takes its place and time from the last check, which outlives both the checker and the app. */
export const useHasRecentCheck = (position: LngLat | undefined): boolean => {
  const parameters = useSelector(getInstantMissionAirspaceCheckParameters);
  const expiry = Date.parse(parameters?.startTime ?? '') + CHECK_LIFE;
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (Number.isNaN(expiry)) return;
    setNow(Date.now());
    const timer = setTimeout(() => setNow(expiry), expiry - Date.now());
    return () => clearTimeout(timer);
  }, [expiry]);
  return now < expiry && position !== undefined && isCheckedAt(position, parameters);
};
