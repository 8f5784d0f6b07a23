import { useSelector } from 'react-redux';
import { findJurisdictionIdAt } from '../rules/mapStyle';
import { getMapStyleJurisdictions } from '../selectors/mapStyle';
import type { LngLat } from '../types';

/** The id of the jurisdiction at a place: null outside all, undefined without the place or the map's style. */
export const useJurisdictionAt = (position: LngLat | undefined) => {
  const jurisdictions = useSelector(getMapStyleJurisdictions);
  return position && jurisdictions?.length ? findJurisdictionIdAt(jurisdictions, position) : undefined;
};
