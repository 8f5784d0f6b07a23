import { useEffect } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { getRawMapStyle } from '../actions';

/** Asks for the selected organisation's layers as soon as there is a connection; stored ones are not fetched again. */
export const useMapStyle = () => {
  const dispatch = useDispatch();
  const orgId = useSelector(getSelectedOrg);
  const isConnected = useSelector(getNetworkConnected);
  useEffect(() => {
    if (isConnected && typeof orgId === 'number') dispatch(getRawMapStyle(orgId));
  }, [dispatch, isConnected, orgId]);
};
