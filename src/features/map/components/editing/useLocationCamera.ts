import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { getPlannedCentre } from '@/features/planMission/rules/fields/location';
import { getNewMissionLocation } from '@/features/planMission/selectors';
import type { Camera, MapHandle } from '@/platform/map/types';
import type { RootState } from '@/store/rootState';
import { updateMapCameraCenterCoordinate } from '../../actions';
import { coordinateToPosition, findPrimaryLocationCenter, getRadiusFromFlightArea } from '../../rules/centres';
import { getRadiusFlightAreaCenter, getRadiusFlightAreaLeft, getZoomLevelForRadius } from '../../rules/radiusEditing';
import { getMapboxCameraCenterCoordinate, getMapboxCameraRenderKey } from '../../selectors/mapbox';
import type { LngLat, MapFeature } from '../../types';

/**
 * The camera with which the planning map starts: at the draft's location. After that, the map follows the centre in the
 * store. Each time it is zoomed so that the flight area fills the template (the circle that stays in place on the
 * screen). Otherwise a search on a map that was zoomed out would lead to a flight area of several kilometres.
 */
export const useLocationCamera = (
  map: RefObject<MapHandle | null>,
  drawn: { features: MapFeature[]; radius: number | null },
): Camera => {
  const { dispatch, getState } = useStore<RootState>();
  const { width, height } = useWindow();
  const renderKey = useSelector(getMapboxCameraRenderKey);

  const zoomAt = ([, latitude]: LngLat) => {
    const points = getRadiusFlightAreaCenter(width, height).x - getRadiusFlightAreaLeft(width, height).x;
    return getZoomLevelForRadius(drawn.radius ?? getRadiusFromFlightArea(drawn.features) ?? 0, latitude, points);
  };

  const [start] = useState(() => {
    const center =
      coordinateToPosition(getPlannedCentre(getNewMissionLocation(getState()))) ??
      findPrimaryLocationCenter(drawn.features) ??
      getMapboxCameraCenterCoordinate(getState());
    return { center, zoom: zoomAt(center) };
  });

  const follow = useEffectEvent(() => {
    const center = getMapboxCameraCenterCoordinate(getState());
    map.current?.flyTo(center, zoomAt(center));
  });

  // Do not fly to the start: the end of that flight would count as a move of the map, and replace a flight area that
  // the user has begun to edit.
  const followedKey = useRef<string>(undefined);
  useEffect(() => {
    if (followedKey.current === undefined) {
      dispatch(updateMapCameraCenterCoordinate(start.center));
      followedKey.current = getMapboxCameraRenderKey(getState());
    } else if (renderKey !== followedKey.current) {
      followedKey.current = renderKey;
      follow();
    }
  }, [renderKey, dispatch, getState, start]);

  return start;
};
