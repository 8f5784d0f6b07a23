import { type RefObject, useEffect, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { getNewMissionLocation } from '@/features/planMission/selectors';
import type { Camera, MapHandle } from '@/platform/map/types';
import type { RootState } from '@/store/rootState';
import { updateMapCameraCenterCoordinate } from '../../actions';
import { coordinateToPosition, findPrimaryLocationCenter, getRadiusFromFlightArea } from '../../rules/centres';
import { getRadiusFlightAreaCenter, getRadiusFlightAreaLeft, getZoomLevelForRadius } from '../../rules/radiusEditing';
import { getMapboxCameraCenterCoordinate, getMapboxCameraRenderKey } from '../../selectors/mapbox';
import type { MapFeature } from '../../types';

/**
 * The camera with which the planning map starts: at the draft's location, zoomed so that its circle fills the template
 * (the circle that stays in place on the screen). After that, the map follows the centre in the store.
 */
export const useLocationCamera = (
  map: RefObject<MapHandle | null>,
  drawn: { features: MapFeature[]; radius: number | null },
): Camera => {
  const { dispatch, getState } = useStore<RootState>();
  const { width, height } = useWindow();
  const renderKey = useSelector(getMapboxCameraRenderKey);

  const [start] = useState(() => {
    const { backendLocationCenter, centralCoordinate } = getNewMissionLocation(getState());
    const center =
      coordinateToPosition(backendLocationCenter) ??
      coordinateToPosition(centralCoordinate) ??
      findPrimaryLocationCenter(drawn.features) ??
      getMapboxCameraCenterCoordinate(getState());
    const points = getRadiusFlightAreaCenter(width, height).x - getRadiusFlightAreaLeft(width, height).x;
    const radius = drawn.radius ?? getRadiusFromFlightArea(drawn.features) ?? 0;
    return { center, zoom: getZoomLevelForRadius(radius, center[1], points) };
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
      map.current?.flyTo(getMapboxCameraCenterCoordinate(getState()));
    }
  }, [renderKey, dispatch, getState, map, start]);

  return start;
};
