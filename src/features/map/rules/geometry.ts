import type { Geometry, LineString, MultiLineString, MultiPolygon, Polygon } from 'geojson';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import type { NoticeCriteria } from '@/features/notices/types';
import type { LocationFeature, MapFeature } from '../types';
import { isFlightAreaFeature, isLotamIntersectableFeature } from './locationFeatures';

type Features = (LocationFeature | MapFeature)[] | null | undefined;

const warnOfNull = (operation: string, part: string) =>
  logMessage(`${operation}: ${part} — possible data corruption`, Severity.Warning);

/** The polygons of a geometry, such as the perimeter of a circle or the area around a path. */
export const getPolygonGeometry = (geometry?: Geometry | null): Polygon | MultiPolygon | null => {
  const warn = (part: string) => warnOfNull('getPolygonGeometry', part);
  if (geometry?.type === 'Polygon' || geometry?.type === 'MultiPolygon') {
    if (geometry.coordinates) return geometry;
    warn(`${geometry.type} has null coordinates`);
    return null;
  }
  if (geometry?.type !== 'GeometryCollection') return null;
  if (!geometry.geometries) {
    warn('GeometryCollection has null geometries');
    return null;
  }
  const polygons = geometry.geometries.flatMap((member) => {
    if (member?.type !== 'Polygon' && member?.type !== 'MultiPolygon') return [];
    if (!member.coordinates) {
      warn(`${member.type} in GeometryCollection has null coordinates`);
      return [];
    }
    return member.type === 'Polygon' ? [member.coordinates] : member.coordinates;
  });
  const [first] = polygons;
  if (!first) return null;
  return polygons.length === 1
    ? { type: 'Polygon', coordinates: first }
    : { type: 'MultiPolygon', coordinates: polygons };
};

const isLine = (geometry: Geometry): geometry is LineString | MultiLineString =>
  geometry?.type === 'LineString' || geometry?.type === 'MultiLineString';

export const getLotamSearchGeometry = (
  geometry?: Geometry | null,
): LineString | MultiLineString | Polygon | MultiPolygon | null => {
  if (!geometry) return null;
  if (isLine(geometry)) {
    if (geometry.coordinates) return geometry;
    warnOfNull('getLotamSearchGeometry', `${geometry.type} has null coordinates`);
    return null;
  }
  const area = getPolygonGeometry(geometry);
  if (area || geometry.type !== 'GeometryCollection') return area;
  return geometry.geometries?.filter(isLine).find(({ coordinates }) => coordinates) ?? null;
};

const isPresent = <T>(value: T | null): value is T => value !== null;

export const extractFlightAreaPolygons = (features: Features): (Polygon | MultiPolygon)[] =>
  (features ?? [])
    .filter(isFlightAreaFeature)
    .map(({ geometry }) => getPolygonGeometry(geometry))
    .filter(isPresent);

/** Joins all flight areas into one geometry. */
export const joinFlightAreas = (features: Features) =>
  getPolygonGeometry({ type: 'GeometryCollection', geometries: extractFlightAreaPolygons(features) });

export const extractLotamSearchGeometries = (features: Features) =>
  (features ?? [])
    .filter(isLotamIntersectableFeature)
    .map(({ geometry }) => getLotamSearchGeometry(geometry))
    .filter(isPresent);

const SHAPES = ['Point', 'LineString', 'Polygon', 'MultiPoint', 'MultiLineString', 'MultiPolygon'];

export const isValidGeometry = (value: unknown): value is Geometry => {
  if (typeof value !== 'object' || value === null || !('type' in value)) return false;
  return value.type === 'GeometryCollection'
    ? 'geometries' in value
    : SHAPES.some((shape) => shape === value.type) && 'coordinates' in value;
};

/** The search always includes notices without a location. */
export const buildNoticeSearchArea = (geometry: unknown): Pick<NoticeCriteria, 'searchArea' | 'includeNoLocation'> => ({
  searchArea: isValidGeometry(geometry) ? geometry : undefined,
  includeNoLocation: true,
});
