import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { startLocation, stopLocation } from '@/features/device/actions';
import { getHasUsableGpsFix, getLocationActiveStatus } from '@/features/device/selectors';

const GPS_CHECK_TIMEOUT = 5000;

/** If the form opens without a usable GPS fix, watches the position until there is one, for five seconds at most. */
export const useGpsCheck = () => {
  const dispatch = useDispatch();
  const hasFix = useSelector(getHasUsableGpsFix);
  const isWatching = useSelector(getLocationActiveStatus);
  const [check, setCheck] = useState<'idle' | 'running' | 'timedOut'>(hasFix ? 'idle' : 'running');
  const isRunning = check === 'running';

  useEffect(() => {
    if (!isRunning) return;
    const timer = setTimeout(() => setCheck('timedOut'), GPS_CHECK_TIMEOUT);
    return () => {
      clearTimeout(timer);
      dispatch(stopLocation());
    };
  }, [dispatch, isRunning]);

  // Starts the watch again if another screen has stopped it: all screens share one watch.
  useEffect(() => {
    if (isRunning && !hasFix && !isWatching) dispatch(startLocation());
  }, [dispatch, isRunning, hasFix, isWatching]);

  useEffect(() => () => void dispatch(stopLocation()), [dispatch]);

  if (isRunning && hasFix) setCheck('idle');

  return { gpsCheckTimedOut: check === 'timedOut', startGpsCheck: () => setCheck('running') };
};
