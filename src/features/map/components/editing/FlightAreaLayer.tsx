import { map } from '@/platform/map';
import type { ShapeSourceProps } from '@/platform/map/types';
import { hasPosition } from '../../rules/bounds';
import { getCirclePerimeter, getCircleRadiusMetres } from '../../rules/circles';
import { FillStyles, LineStyles } from '../../rules/layerStyles';
import { isFlightAreaFeature } from '../../rules/locationFeatures';
import type { MapFeature } from '../../types';
import { MapImages } from '../layers/MapImages';
import { MarkerLayer } from '../layers/MarkerLayer';

type Props = {
  features: MapFeature[];
  /** Metres. Used as the label of a flight area that has no radius of its own. */
  radius: number | null;
};

const LABEL = {
  symbolPlacement: 'line',
  symbolSpacing: 200,
  textAnchor: 'bottom',
  textSize: 14,
  textHaloColor: 'white',
  textHaloWidth: 1.5,
};

const toSource = (feature: MapFeature, index: number, radius: number | null): ShapeSourceProps => {
  const kind = feature.properties?.type;
  const line = (kind && LineStyles[kind]) ?? { lineColor: 'rgba(48, 212, 85, 1)' };
  if (feature.geometry.type === 'LineString')
    return {
      id: `flightPathLine_${index}`,
      shape: feature,
      layers: [{ id: `flightPathLine_lineLayer_${index}`, type: 'line', style: { ...line, lineWidth: 2 } }],
    };

  const fill = (kind && FillStyles[kind]) ?? { fillColor: 'rgba(48, 212, 85, 0.25)' };
  const metres = isFlightAreaFeature(feature) ? (getCircleRadiusMetres(feature.properties) ?? radius) : null;
  const textField = metres ? `${metres}m` : '';
  return {
    id: `radiusFlightArea_${index}`,
    shape: { ...feature, geometry: getCirclePerimeter(feature.geometry) ?? feature.geometry },
    layers: [
      { id: `radiusFlightArea_fillLayer_${index}`, type: 'fill', style: fill },
      { id: `radiusFlightArea_lineLayer_${index}`, type: 'line', style: line },
      { id: `radiusFlightArea_symbolLayer_${index}`, type: 'symbol', style: { ...LABEL, textField } },
    ],
  };
};

/** The draft's location on the planning map. */
export const FlightAreaLayer = ({ features, radius }: Props) => (
  <>
    <map.Images images={MapImages} />
    {features.map((feature, index) => {
      if (!hasPosition(feature.geometry) || feature.geometry.type === 'Point') return null;
      const source = toSource(feature, index, radius);
      // The kind is part of the key. Otherwise a layer could keep the fill pattern of the feature that had this index
      // before.
      return <map.ShapeSource key={`${source.id} ${feature.properties?.type}`} {...source} />;
    })}
    <MarkerLayer
      viewOnly
      features={features.filter(({ properties }) => properties?.category === 'customised_marker')}
    />
  </>
);
