import type { Geometry } from 'geojson';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { getPlannedFeatures } from '@/features/airspace/selectors';
import { LocationLayers } from '@/features/map/components/layers/LocationLayers';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { getLocationCentreCoordinate } from '@/features/map/rules/centres';
import { flightAreaLocationFeatures } from '@/features/map/rules/locationFeatures';
import { LocationFeatureType, StyleURL } from '@/features/map/types';
import { FramedMap, JURISDICTION_ID } from './FramedMap';

/** A map of the planned flight area and of the areas that intersect it under a rule. */
export const AirspaceCheckMapSection = ({ intersectingGeometries }: { intersectingGeometries: Geometry[] }) => {
  const { width, height, isLandscape } = useWindow();
  const flightAreas = flightAreaLocationFeatures(useSelector(getPlannedFeatures));
  const intersecting = intersectingGeometries.map((geometry) => ({
    name: '',
    type: LocationFeatureType.AREA_OF_INTEREST,
    geometry,
  }));
  return (
    <FramedMap
      label="Airspace check map"
      height={0.95 * (isLandscape ? height : width)}
      mapViewStyle={StyleURL.SatelliteStreet}
      initialSpot={getLocationCentreCoordinate(flightAreas)}
      zoom={13}
      locationFeatures={flightAreas}
    >
      <MapLayersView mapboxCameraJurisdictionId={JURISDICTION_ID} />
      <LocationLayers id="planned-flight-area" features={flightAreas} />
      <LocationLayers id="intersectingGeometry" features={intersecting} />
    </FramedMap>
  );
};
