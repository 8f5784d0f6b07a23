import { useSelector } from 'react-redux';
import { getSpriteImages } from '@/features/map/rules/mapStyle';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';
import { map } from '@/platform/map';
import { getDisplayFeatures, getNoticeMapDataLayers, hasDisplayLocation, toNoticeLayers } from '../../rules/mapLayers';
import type { Notice } from '../../types';

/** Draws notices in the organisation's style. */
export const NoticeMapLayer = ({ notices, id = 'aerowynd-notice-display' }: { notices: Notice[]; id?: string }) => {
  const layers = getNoticeMapDataLayers(useSelector(getMapDataLayers));
  const shown = notices.filter(hasDisplayLocation);
  if (!shown.length) return null;
  return (
    <>
      <map.Images images={getSpriteImages(shown.flatMap(({ displayLocation }) => displayLocation?.spriteList ?? []))} />
      <map.ShapeSource
        id={id}
        shape={{ type: 'FeatureCollection', features: shown.flatMap(getDisplayFeatures) }}
        layers={toNoticeLayers(id, layers)}
      />
    </>
  );
};
