import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { entriesOf } from '@/core/general';
import { AirspaceFeaturesMapLayer } from '@/features/airspace/components/AirspaceFeaturesMapLayer';
import { getAirspaceQueryFeatures } from '@/features/airspace/selectors';
import { LocationLayers } from '@/features/map/components/layers/LocationLayers';
import { MapLayersView } from '@/features/map/components/layers/MapLayersView';
import { PolygonSymbolAreaLayer } from '@/features/map/components/layers/PolygonAreaLayer';
import { getLocationCentreCoordinate } from '@/features/map/rules/centres';
import { LocationFeatureType, StyleURL } from '@/features/map/types';
import type { DisplayableMission } from '@/features/missions/types';
import type { AirspaceAuthorisation } from '../../types';
import { FramedMap, JURISDICTION_ID } from './FramedMap';

type Props = { mission: DisplayableMission; authorisation: AirspaceAuthorisation };

const name = 'Operating Area';
const LABEL = { textField: name, textAnchor: 'center', symbolPlacement: 'line' };

/** The marker of the latest airspace check, without its area. */
const AirspaceAuthorisationFeaturesMapLayer = () => {
  const points = useSelector(getAirspaceQueryFeatures).filter(({ geometry }) => geometry?.type === 'Point');
  return <AirspaceFeaturesMapLayer queryFeatures={points} />;
};

/** A map of the area that the authority has authorised, drawn over the mission's own area. */
export const AirspaceAuthorisationMapView = ({ mission, authorisation: { operatingArea: geometry } }: Props) => {
  const { width, height, isLandscape } = useWindow();
  const features = entriesOf(mission.location?.features);
  const operatingAreas = geometry ? [{ name, type: LocationFeatureType.AREA_OF_INTEREST, geometry }] : [];
  return (
    <FramedMap
      label="Operating area map"
      height={isLandscape ? 0.85 * height : 0.9 * width}
      mapViewStyle={StyleURL.Street}
      initialSpot={getLocationCentreCoordinate(features)}
      zoom={12}
      locationFeatures={features}
    >
      <AirspaceAuthorisationFeaturesMapLayer />
      <LocationLayers id="authorisation-location" features={features}>
        <PolygonSymbolAreaLayer idPrefix="operating-area" features={operatingAreas} symbol={LABEL} />
      </LocationLayers>
      <MapLayersView mapboxCameraJurisdictionId={JURISDICTION_ID} />
    </FramedMap>
  );
};
