import { useEffect, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { initiateFetchNoticeAirspace } from '@/features/airspace/actions';
import { DEBOUNCE_MS } from '@/features/map/types';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { Bounds } from '@/platform/map/types';
import { boundsToPolygon, needsNoticeFetch } from '../../rules/visibleArea';

/**
 * The first fetch waits longer, because a map that has just opened may still move to the device or the flight area.
 */
const FIRST_WAIT_MS = 2000 + DEBOUNCE_MS;

/** Fetches the notices in view. Call the returned function with the bounds whenever the map has stopped moving. */
export const useNoticesOfVisibleArea = () => {
  const dispatch = useDispatch();
  const orgId = useSelector(getSelectedOrg);
  const [rest, setRest] = useState<{ bounds: Bounds; wait: number }>();
  const fetched = useRef<{ orgId: number; bounds: Bounds }>(undefined);

  useEffect(() => {
    if (!rest || typeof orgId !== 'number') return;
    const { bounds, wait } = rest;
    const fetchNotices = () => {
      fetched.current = { orgId, bounds };
      dispatch(initiateFetchNoticeAirspace(boundsToPolygon(bounds)));
    };
    if (fetched.current && fetched.current.orgId !== orgId) return fetchNotices();
    if (!needsNoticeFetch(bounds, fetched.current?.bounds)) return;
    const timer = setTimeout(fetchNotices, wait);
    return () => clearTimeout(timer);
  }, [dispatch, orgId, rest]);

  return (bounds: Bounds) => setRest((last) => ({ bounds, wait: last ? DEBOUNCE_MS : FIRST_WAIT_MS }));
};
