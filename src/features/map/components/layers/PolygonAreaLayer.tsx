import { map } from '@/platform/map';
import type { MapLayer } from '@/platform/map/types';
import { hasPosition } from '../../rules/bounds';
import { type LayerIdOptions, resolveLayerIds } from '../../rules/layerIds';
import { FillStyles, LineStyles } from '../../rules/layerStyles';
import { locationFeaturesToPolygons, locationFeaturesToPolygonsWithId } from '../../rules/mapFeatures';
import type { LocationFeature, LocationFeatureType, SymbolStyle } from '../../types';
import { MapImages } from './MapImages';

type Props = LayerIdOptions & { features: LocationFeature[] };

/**
 * Readable on any background. The labels are small and close together, so that some fit between the corners of an
 * outline.
 */
const LABEL = { textHaloColor: 'white', textHaloWidth: 1.5, textSize: 13, symbolSpacing: 100 };

const layersOf = (id: string, kind: LocationFeatureType | undefined, symbol?: SymbolStyle): MapLayer[] => [
  { id: `${id}_fillLayer`, type: 'fill', style: kind && FillStyles[kind] },
  { id: `${id}_fillLine`, type: 'line', style: kind && LineStyles[kind] },
  ...(symbol ? [{ id: `${id}_symbolLayer`, type: 'symbol' as const, style: { ...LABEL, ...symbol } }] : []),
];

export const PolygonSymbolAreaLayer = ({ features, withId, idPrefix, symbol }: Props & { symbol?: SymbolStyle }) => {
  if (!features.length) return null;
  const toShapes = withId ? locationFeaturesToPolygonsWithId : locationFeaturesToPolygons;
  const shapes = resolveLayerIds(toShapes(features, symbol), { withId, idPrefix });
  return (
    <>
      <map.Images images={MapImages} />
      {shapes.map((shape, index) => {
        const id = String(shape.properties?.id ?? `${idPrefix ?? 'area'}-${index}`);
        const layers = layersOf(id, shape.properties?.type, symbol);
        return hasPosition(shape.geometry) && <map.ShapeSource key={id} id={id} shape={shape} layers={layers} />;
      })}
    </>
  );
};

export const PolygonAreaLayer = (props: Props) => <PolygonSymbolAreaLayer {...props} />;
