import type { MapFeature } from '@/features/map/types';
import type { AirspaceCheckParameters, FlightStatus } from '../types';

type Props = {
  isLoading: boolean;
  queryFeatures: MapFeature[];
  nearbyFeatures: MapFeature[];
  airspaceCheckParameters?: Partial<AirspaceCheckParameters>;
  flightStatus?: FlightStatus;
};

/** Not built yet: the areas and the marker of an airspace check on a map. */
export const AirspaceFeaturesMapLayer = (_: Props) => null;
