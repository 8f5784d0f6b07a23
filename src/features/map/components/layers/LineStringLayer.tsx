import { type LayerIdOptions, prefixed } from '../../rules/layerIds';
import { LineStyles } from '../../rules/layerStyles';
import type { LocationFeature } from '../../types';
import { GeometrySource } from './GeometrySource';

type Props = LayerIdOptions & { features: (LocationFeature & { id?: string | number })[] };

/** Draws lines. A second `LineStringLayer` on the same map needs an `idPrefix`. */
export const LineStringLayer = ({ features, withId, idPrefix }: Props) =>
  features.map(({ id: own, type, geometry }, index) => {
    const id = (withId && String(own ?? '')) || prefixed(idPrefix, `linestring-container-${index}`);
    return (
      <GeometrySource
        key={id}
        id={id}
        geometry={geometry}
        layer={{ id: prefixed(idPrefix, `linestring-${index}`), type: 'line', style: LineStyles[type] }}
      />
    );
  });
