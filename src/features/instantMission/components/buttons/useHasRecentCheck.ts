import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import type { LngLat } from '@/features/map/types';
import { isCheckedAt } from '../../rules/instantCheck';
import { getInstantMissionAirspaceCheckParameters } from '../../selectors';

/**
 * Milliseconds for which a check counts as recent. A working checker stores a new one every two minutes, even offline.
 */
const CHECK_LIFE = 5 * 60_000;

/**
 * Whether this position has been checked recently. A mission takes its place and time from the stored check, which may
 * be old: it stays when the checker or the app ends.
 */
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
