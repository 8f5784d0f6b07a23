import type { Geometry, Polygon, Position } from 'geojson';

/** Longitude, latitude. */
export type Place = [number, number];
/** West, south, east, north. */
export type Bounds = [number, number, number, number];

const METRES_PER_DEGREE = 111_320;

const positionsOf = (geometry: Geometry): Position[] => {
  if (geometry.type === 'GeometryCollection') return geometry.geometries.flatMap(positionsOf);
  const flat = (coordinates: unknown): Position[] => {
    if (!Array.isArray(coordinates)) return [];
    return typeof coordinates[0] === 'number' ? [coordinates as Position] : coordinates.flatMap(flat);
  };
  return flat(geometry.coordinates);
};

/** The smallest bounds around the geometries; null if they hold no position. */
export const boundsOf = (geometries: Geometry[]): Bounds | null => {
  const positions = geometries.flatMap(positionsOf);
  if (!positions.length) return null;
  const bounds: Bounds = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [longitude = 0, latitude = 0] of positions) {
    bounds[0] = Math.min(bounds[0], longitude);
    bounds[1] = Math.min(bounds[1], latitude);
    bounds[2] = Math.max(bounds[2], longitude);
    bounds[3] = Math.max(bounds[3], latitude);
  }
  return bounds;
};

export const touch = (a: Bounds, b: Bounds): boolean => a[0] <= b[2] && b[0] <= a[2] && a[1] <= b[3] && b[1] <= a[3];

export const centreOf = (geometries: Geometry[]): Place | null => {
  const bounds = boundsOf(geometries);
  return bounds && [(bounds[0] + bounds[2]) / 2, (bounds[1] + bounds[3]) / 2];
};

export const box = ([west, south, east, north]: Bounds): Polygon => ({
  type: 'Polygon',
  coordinates: [
    [
      [west, south],
      [east, south],
      [east, north],
      [west, north],
      [west, south],
    ],
  ],
});

/** A square around a place; `side` is in metres. */
export const squareAround = ([longitude, latitude]: Place, side: number): Polygon => {
  const up = side / 2 / METRES_PER_DEGREE;
  const across = up / Math.cos((latitude * Math.PI) / 180);
  return box([longitude - across, latitude - up, longitude + across, latitude + up]);
};

export const circleAround = ([longitude, latitude]: Place, radius: number): Polygon => {
  const up = radius / METRES_PER_DEGREE;
  const across = up / Math.cos((latitude * Math.PI) / 180);
  const corners = Array.from({ length: 64 }, (_, index): Place => {
    const angle = (index * Math.PI) / 32;
    return [longitude + across * Math.cos(angle), latitude + up * Math.sin(angle)];
  });
  return { type: 'Polygon', coordinates: [[...corners, ...corners.slice(0, 1)]] };
};
