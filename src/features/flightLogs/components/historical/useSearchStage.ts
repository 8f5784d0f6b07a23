import { useEffect, useEffectEvent } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { getNetworkConnected } from '@/features/device/selectors';
import { checkFilesystemPermission } from '@/features/device/service/filePermissions';
import { updateHistoricalFlightStatus } from '../../actions';
import { getSearchStatus } from '../../selectors';
import { HistoricalFlightsStatus } from '../../types';

const { DISCONNECT, NO_PERMISSION, SEARCH, SEARCHING } = HistoricalFlightsStatus;

/** The stage of the search. While the screen is open, a missing permission or connection is a stage too. */
export const useSearchStage = () => {
  const dispatch = useDispatch();
  const stage = useSelector(getSearchStatus) ?? SEARCH;
  const isConnected = useSelector(getNetworkConnected);
  const setStage = (next: HistoricalFlightsStatus) => dispatch(updateHistoricalFlightStatus(next));

  const checkPermission = async () => {
    const answer = await checkFilesystemPermission().catch(() => 'denied');
    if (answer !== 'granted') setStage(NO_PERMISSION);
    else if (stage === NO_PERMISSION) setStage(SEARCH);
  };
  const onConnection = useEffectEvent((isOnline: boolean) => {
    if (isOnline) checkPermission();
    else setStage(DISCONNECT);
    // The stored search may have ended together with the app. If one is still running, it will store its result.
    if (stage === SEARCHING) setStage(SEARCH);
  });
  useEffect(() => onConnection(isConnected), [isConnected]);
  useForeground(checkPermission);

  return stage;
};
