import { attempt, isPlainObject, omit } from 'es-toolkit';
import type { Feature, Geometry } from 'geojson';
import { entriesOf } from '@/core/general';
import { hasPosition } from '@/features/map/rules/bounds';
import { isDrawnLayer } from '@/features/map/rules/dataSources';
import {
  LayerType,
  type MapDataLayer,
  NoticeLayerMode,
  NoticeLayerStatus,
  type StyleLayer,
} from '@/features/map/types';
import type { MapLayer } from '@/platform/map/types';
import type { Notice } from '../types';

const displayFeaturesOf = (notice: Notice) => entriesOf(notice.displayLocation?.featureCollection?.features);

export const hasDisplayLocation = (notice: Notice) => displayFeaturesOf(notice).length > 0;
export const hasLegacyLocation = (notice: Notice) => entriesOf(notice.location).some(({ geometry }) => geometry);
export const isSpatialNotice = (notice: Notice) => hasDisplayLocation(notice) || hasLegacyLocation(notice);

/** The layers with which the organisation's style draws notices, whether the user has selected them or not. */
export const getNoticeMapDataLayers = (dataLayers: MapDataLayer[]): StyleLayer[] =>
  dataLayers
    .flatMap(({ standaloneLayers, layerGroups }) => [
      ...entriesOf(standaloneLayers),
      ...entriesOf(layerGroups).flatMap(({ layers }) => entriesOf(layers)),
    ])
    .filter(({ id }) => String(id).startsWith('lotam_'));

export const resolveNoticeLayerStatus = (notices: Notice[] | null | undefined, hasNoticeLayers: boolean) => {
  if (!notices?.some(isSpatialNotice)) return NoticeLayerStatus.EMPTY;
  return hasNoticeLayers ? NoticeLayerStatus.READY : NoticeLayerStatus.DEGRADED;
};

export const resolveReadyMode = (notices: Notice[]) =>
  notices.some(hasDisplayLocation) ? NoticeLayerMode.SERVER : NoticeLayerMode.SIMPLE_BORDER;

// ---- features

const toRecord = (value: unknown) => {
  const record = typeof value === 'string' ? attempt((): unknown => JSON.parse(value))[1] : value;
  return isPlainObject(record) ? record : undefined;
};
export const tryParseGeometry = (value: unknown) => toRecord(value) as Geometry | undefined;
export const tryParseProperties = (value: unknown) => toRecord(value) ?? {};

const toFeatures = (given: { id?: string; geometry?: unknown; properties?: unknown }): Feature[] => {
  const geometry = tryParseGeometry(given.geometry);
  if (!hasPosition(geometry)) return [];
  return [{ ...given, type: 'Feature', geometry, properties: tryParseProperties(given.properties) }];
};

/** The notice's features in the organisation's style. Features without a geometry are left out. */
export const getDisplayFeatures = (notice: Notice): Feature[] => displayFeaturesOf(notice).flatMap(toFeatures);

export const getOutlineFeatures = (notice: Notice): Feature[] =>
  hasDisplayLocation(notice)
    ? getDisplayFeatures(notice)
    : (notice.location ?? []).flatMap((entry, index) =>
        toFeatures({
          id: `fallback-${notice.id}-${index}`,
          geometry: entry?.geometry,
          properties: { noticeId: notice.id, subject: notice.subject },
        }),
      );

export const toNoticeLayers = (sourceId: string, layers: StyleLayer[]): MapLayer[] =>
  layers.filter(isDrawnLayer).map(({ id, type, layerStyle, filter }) => ({
    id: `${sourceId}-${id}`,
    type,
    filter: filter ?? undefined,
    style: type === LayerType.FILL_LAYER && layerStyle.fillPattern ? omit(layerStyle, ['fillColor']) : layerStyle,
  }));
