import { useEffect, useState, useSyncExternalStore } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { useQuestion } from '@/components/hooks/useQuestion';
import type { PositionOptions } from '@/platform/position/types';
import type { RootState } from '@/store/rootState';
import { getBackgroundLocationEnabledStatus, getLocationEnabledStatus } from '../selectors';
import { createGeolocationService } from '../service/geolocation';
import type { GeolocationState } from '../types';

/** Follows the device's position for one screen, as long as that is open. */
export const useGeolocationService = (options?: PositionOptions): GeolocationState => {
  const store = useStore<RootState>();
  const isAllowed = useSelector(getLocationEnabledStatus);
  const [service] = useState(() => createGeolocationService(isAllowed, options));

  useEffect(() => {
    service.locate();
  }, [service]);
  useEffect(
    () => service.arm(isAllowed, getBackgroundLocationEnabledStatus(store.getState())),
    [service, isAllowed, store],
  );

  const state = useSyncExternalStore(service.subscribe, service.getState);
  useForeground(service.outdate);
  useQuestion({
    question: state.isOld ? service : null,
    isAnswered: !state.isOld,
    isAsking: false,
    ask: service.locate,
  });
  return state;
};
