import type { Geometry } from 'geojson';
import { map } from '@/platform/map';
import type { MapLayer } from '@/platform/map/types';
import { hasPosition } from '../../rules/bounds';

type Props = { id: string; geometry?: Geometry | null; layer: MapLayer };

/** Draws a geometry in one layer, or nothing if the geometry is missing or empty. */
export const GeometrySource = ({ id, geometry, layer }: Props) =>
  hasPosition(geometry) && (
    <map.ShapeSource id={id} shape={{ type: 'Feature', geometry, properties: {} }} layers={[layer]} />
  );
