import { useState } from 'react';
import { useSelector } from 'react-redux';
import { AirspaceFeaturesMapLayer } from '@/features/airspace/components/AirspaceFeaturesMapLayer';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckResult,
  getAirspaceNearbyFeatures,
  getAirspaceQueryFeatures,
} from '@/features/airspace/selectors';
import {
  type AirspaceCheckParameters,
  DefaultAirspaceCheckRadiusInMeter,
  DefaultFeatureSearchRadiusInMeter,
} from '@/features/airspace/types';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { initAirspaceCheckMarker } from '@/features/map/rules/mapFeatures';
import type { LngLat } from '@/features/map/types';
import { initCircle } from '@/features/planMission/rules/flightArea';

const featuresAround = (position: LngLat, parameters?: Partial<AirspaceCheckParameters>) => {
  const circles = (radius: number) => (radius ? [initCircle(position, radius)] : []);
  const areas = circles(parameters?.radius ?? DefaultAirspaceCheckRadiusInMeter).map((area) => ({
    ...area,
    properties: { ...area.properties, id: 'mission-airspace-check-area' },
  }));
  return {
    queryFeatures: [...areas, initAirspaceCheckMarker(position)],
    nearbyFeatures: circles(parameters?.nearestFeatureSearchRadiusMeters ?? DefaultFeatureSearchRadiusInMeter),
  };
};

/** The last check's areas; after a press, the same circles around the pressed point. No check is started. */
export const AirspaceCheckOverlay = ({ pressed }: { pressed?: LngLat }) => {
  const isLoading = useSelector(getAirspaceCheckLoading);
  const parameters = useSelector(getAirspaceCheckParameters);
  const result = useSelector(getAirspaceCheckResult);
  const queryFeatures = useSelector(getAirspaceQueryFeatures);
  const nearbyFeatures = useSelector(getAirspaceNearbyFeatures);
  const [first] = useState({ queryFeatures, nearbyFeatures });
  return (
    <AirspaceFeaturesMapLayer
      {...(pressed ? featuresAround(pressed, parameters) : first)}
      isLoading={isLoading}
      airspaceCheckParameters={parameters}
      flightStatus={result?.flightStatus}
    />
  );
};
