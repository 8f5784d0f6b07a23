import type { Geometry } from 'geojson';
import { appColors } from '@/core/palette';
import { map } from '@/platform/map';
import type { MapLayer } from '@/platform/map/types';
import { isCircleGeometryCollection } from '../../rules/circles';
import { prefixed } from '../../rules/layerIds';
import { FillStyles, LineStyles } from '../../rules/layerStyles';
import type { LocationFeature } from '../../types';
import { GeometrySource } from './GeometrySource';
import { MapImages } from './MapImages';

type Props = { features: LocationFeature[]; idPrefix?: string };
type Part = Omit<MapLayer, 'id'> & { name: string; geometry?: Geometry };

const partsOf = ({ type, geometry }: LocationFeature): Part[] => {
  const members = geometry?.type === 'GeometryCollection' ? (geometry.geometries ?? []) : [geometry];
  const first = (shape: Geometry['type']) => members.find((member) => member?.type === shape);
  const centre = {
    circleRadius: 4,
    circleColor: LineStyles[type]?.lineColor ?? appColors.white,
    circleStrokeWidth: 1,
    circleStrokeColor: appColors.white,
  };
  return [
    { name: 'offset-fill', geometry: first('Polygon'), type: 'fill', style: FillStyles[type] },
    isCircleGeometryCollection(geometry)
      ? { name: 'circle-centre', geometry: first('Point'), type: 'circle', style: centre }
      : { name: 'offset-line', geometry: first('LineString'), type: 'line', style: LineStyles[type] },
  ];
};

/** Draws areas around a path, and circles. A second `OffsetLineLayer` on the same map needs an `idPrefix`. */
export const OffsetLineLayer = ({ features, idPrefix }: Props) =>
  features.length > 0 && (
    <>
      <map.Images images={MapImages} />
      {features.flatMap((feature, index) =>
        partsOf(feature).map(({ name, geometry, ...layer }) => {
          const id = prefixed(idPrefix, `${name}-container-${index}`);
          const layerId = prefixed(idPrefix, `${name}-${index}`);
          return <GeometrySource key={id} id={id} geometry={geometry} layer={{ ...layer, id: layerId }} />;
        }),
      )}
    </>
  );
