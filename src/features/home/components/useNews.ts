import { useEffect } from 'react';
import { useSelector, useStore } from 'react-redux';
import { getNetworkConnected } from '@/features/device/selectors';
import type { RootState } from '@/store/rootState';
import { catchUpOnNews } from '../service/enterMissionList';

/** Fetches what the office may have changed while there was no connection. For use in home screens. */
export const useNews = (isFocused: boolean) => {
  const store = useStore<RootState>();
  const isInTouch = useSelector(getNetworkConnected) && isFocused;
  useEffect(() => {
    if (isInTouch) catchUpOnNews(store);
  }, [store, isInTouch]);
};
