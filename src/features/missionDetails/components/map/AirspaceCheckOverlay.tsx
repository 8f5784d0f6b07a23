import { useState } from 'react';
import { useSelector } from 'react-redux';
import { AirspaceFeaturesMapLayer } from '@/features/airspace/components/AirspaceFeaturesMapLayer';
import { featuresAround } from '@/features/airspace/rules/circleFeatures';
import {
  getAirspaceCheckParameters,
  getAirspaceNearbyFeatures,
  getAirspaceQueryFeatures,
} from '@/features/airspace/selectors';
import type { LngLat } from '@/features/map/types';

/** The areas of the last airspace check. A press on the map moves the circles there, without a new check. */
export const AirspaceCheckOverlay = ({ pressed }: { pressed?: LngLat }) => {
  const parameters = useSelector(getAirspaceCheckParameters);
  const queryFeatures = useSelector(getAirspaceQueryFeatures);
  const nearbyFeatures = useSelector(getAirspaceNearbyFeatures);
  const [first] = useState({ queryFeatures, nearbyFeatures });
  return (
    <AirspaceFeaturesMapLayer
      {...(pressed ? featuresAround(pressed, parameters) : first)}
      airspaceCheckParameters={parameters}
    />
  );
};
