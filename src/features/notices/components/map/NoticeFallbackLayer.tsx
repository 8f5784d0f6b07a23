import { map } from '@/platform/map';
import { getOutlineFeatures } from '../../rules/mapLayers';
import type { Notice } from '../../types';

const OUTLINE = { lineColor: '#FF8C00', lineWidth: 2 };

/** Notices as plain outlines, drawn without the organisation's style. */
export const NoticeFallbackLayer = ({
  notices,
  id = 'aerowynd-notice-fallback',
}: {
  notices: Notice[];
  id?: string;
}) => {
  const features = notices.flatMap(getOutlineFeatures);
  if (!features.length) return null;
  return (
    <map.ShapeSource
      id={id}
      shape={{ type: 'FeatureCollection', features }}
      layers={[{ id: `${id}-line`, type: 'line', style: OUTLINE }]}
    />
  );
};
