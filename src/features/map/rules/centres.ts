import { center } from '@turf/center';
import { centroid } from '@turf/centroid';
import { partition } from 'es-toolkit';
import type { Feature, FeatureCollection, Geometry, Point } from 'geojson';
import { Severity } from '@/core/errors';
import { isValidCoordinate } from '@/core/general';
import { logMessage } from '@/core/logging';
import { type Coordinate, type LngLat, type LocationFeature, LocationFeatureType, type MapFeature } from '../types';
import { getCircleCenter, getCircleRadiusMetres, getFeatureKind } from './circles';
import { isFlightAreaFeature } from './locationFeatures';

type AnyFeature = LocationFeature | MapFeature;
type Location = { features?: AnyFeature[] | null } | null | undefined;

export const coordinateToPosition = (
  coordinate?: { longitude?: number | null; latitude?: number | null } | null,
): LngLat | null => (isValidCoordinate(coordinate) ? [coordinate.longitude, coordinate.latitude] : null);

/** Null where the geometry has no positions or cannot be read. */
const attempt = (find: () => number[] | null | undefined): LngLat | null => {
  try {
    const position = find();
    return Number.isFinite(position?.[0]) && Number.isFinite(position?.[1]) ? (position as LngLat) : null;
  } catch {
    return null;
  }
};

export const getBoundsCentre = (geometry?: Geometry | null): LngLat | null =>
  attempt(() => geometry && center(geometry).geometry.coordinates);

/** The position for a feature's label: the middle of an area, or the beginning of a line. */
export const getLocationGeometryCenter = (geometry?: Geometry | null): LngLat | null =>
  attempt(() => {
    switch (geometry?.type) {
      case undefined:
        return null;
      case 'Point':
        return geometry.coordinates;
      case 'LineString':
        return geometry.coordinates[0];
      case 'Polygon':
      case 'MultiPolygon':
        return centroid(geometry).geometry.coordinates;
      case 'GeometryCollection': {
        const circleCentre = getCircleCenter(geometry);
        if (circleCentre) return circleCentre;
        const { geometries } = geometry;
        const main =
          geometries.find(({ type }) => type === 'Polygon' || type === 'MultiPolygon') ??
          geometries.find(({ type }) => type === 'Point') ??
          geometries.find(({ type }) => type === 'LineString');
        return getLocationGeometryCenter(main);
      }
      default:
        return getBoundsCentre(geometry);
    }
  });

/**
 * The main position of a location: that of its flight area, or else of the pilot, or else of the first feature that
 * has one.
 */
export const findPrimaryLocationCenter = (features?: AnyFeature[] | null): LngLat | null => {
  const positionOf = (feature?: AnyFeature) =>
    (feature?.properties?.centerPosition as LngLat | undefined) ?? getLocationGeometryCenter(feature?.geometry);
  const list = features ?? [];
  const preferred = [
    list.find(isFlightAreaFeature),
    list.find((feature) => getFeatureKind(feature) === LocationFeatureType.RP),
  ];
  for (const feature of [...preferred, ...list]) {
    const position = positionOf(feature);
    if (position) return position;
  }
  return null;
};

/** The centre of the location's first flight area, or else of the first other feature that has a centre. */
export const getLocationCentreCoordinate = (features?: AnyFeature[] | null): Coordinate | null => {
  for (const { geometry } of partition(features ?? [], isFlightAreaFeature).flat()) {
    if (!geometry) continue;
    try {
      const [longitude, latitude] = center(geometry).geometry.coordinates;
      const coordinate = { longitude, latitude };
      if (isValidCoordinate(coordinate)) return coordinate;
    } catch {
      logMessage(`getLocationCentreCoordinate: could not centre a ${geometry.type} feature`, Severity.Warning);
    }
  }
  return null;
};

export const getLocationCentre = (location: Location): Coordinate | null =>
  getLocationCentreCoordinate(location?.features);

export const findFlightAreaCentre = (location: Location): Feature<Point> | null => {
  const coordinates = getBoundsCentre(location?.features?.find(isFlightAreaFeature)?.geometry);
  return coordinates && { type: 'Feature', geometry: { type: 'Point', coordinates }, properties: {} };
};

/** The radius in metres. For a list, it is that of the first flight area. */
export const getRadiusFromFlightArea = (
  value?: AnyFeature | AnyFeature[] | FeatureCollection | null,
): number | null => {
  const features = Array.isArray(value) ? value : value?.type === 'FeatureCollection' ? value.features : [value];
  const area = (features as AnyFeature[]).find(isFlightAreaFeature);
  return getCircleRadiusMetres(area?.properties);
};
