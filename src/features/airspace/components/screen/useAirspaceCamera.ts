import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { useGeolocationService } from '@/features/device/components/useGeolocationService';
import { FAIL_SAFE_COORDINATES, type LngLat } from '@/features/map/types';
import type { MapHandle } from '@/platform/map/types';
import { findMarkerPosition } from '../../rules/circleFeatures';
import { getAirspaceQueryFeatures } from '../../selectors';

const ZOOM = 16;

/**
 * Starts the map at the last checkpoint or else at the device. Moves to the device when its position is found again.
 */
export const useAirspaceCamera = () => {
  const handle = useRef<MapHandle>(null);
  const { hasValidLocation, coordinate } = useGeolocationService();
  const queryFeatures = useSelector(getAirspaceQueryFeatures);
  const [first] = useState(() => findMarkerPosition(queryFeatures) ?? coordinate);
  const [isCentred, setIsCentred] = useState(Boolean(first));
  const hadLocation = useRef(hasValidLocation);

  const flyTo = (position: LngLat) => {
    setIsCentred(true);
    handle.current?.flyTo(position, ZOOM);
  };
  const flyToDevice = useEffectEvent(() => coordinate && flyTo(coordinate));
  useEffect(() => {
    if (hasValidLocation && !hadLocation.current) flyToDevice();
    hadLocation.current = hasValidLocation;
  }, [hasValidLocation]);

  return { handle, start: { center: first ?? FAIL_SAFE_COORDINATES, zoom: ZOOM }, isCentred, flyTo };
};
