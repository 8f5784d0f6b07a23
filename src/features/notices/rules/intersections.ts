import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon';
import { uniq } from 'es-toolkit';
import type { Geometry, GeometryCollection, MultiPolygon, Polygon, Position } from 'geojson';

// These functions treat longitude and latitude as plane coordinates. They throw if a coordinate is not a number.

type Area = Polygon | MultiPolygon;
type XY = readonly [x: number, y: number];
type Edge = readonly [from: XY, to: XY];

const toXY = ([x, y]: Position): XY => {
  if (!Number.isFinite(x) || !Number.isFinite(y)) throw new Error('A coordinate is no number');
  return [x as number, y as number];
};

/** All lines and rings of the geometry. A point becomes a line with one position. */
const pathsOf = (geometry: Geometry): Position[][] => {
  switch (geometry.type) {
    case 'Point':
      return [[geometry.coordinates]];
    case 'MultiPoint':
      return geometry.coordinates.map((point) => [point]);
    case 'LineString':
      return [geometry.coordinates];
    case 'MultiLineString':
      return geometry.coordinates;
    case 'Polygon':
      return geometry.coordinates;
    case 'MultiPolygon':
      return geometry.coordinates.flat();
    default:
      throw new Error(`A ${geometry.type} has no outline`);
  }
};

const edgesOf = (geometry: Geometry): Edge[] =>
  pathsOf(geometry).flatMap((path) =>
    path.map(toXY).map((point, index, points): Edge => [point, points[index + 1] ?? point]),
  );

type Box = readonly [west: number, south: number, east: number, north: number];

/** The known bounding boxes. Kept, because all notices are compared again for each time window of a mission. */
const boxes = new WeakMap<Geometry, Box>();

export const boxOf = (geometry: Geometry): Box => {
  const known = boxes.get(geometry);
  if (known) return known;
  let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const path of pathsOf(geometry))
    for (const [x, y] of path.map(toXY)) {
      west = Math.min(west, x);
      south = Math.min(south, y);
      east = Math.max(east, x);
      north = Math.max(north, y);
    }
  const box = [west, south, east, north] as const;
  boxes.set(geometry, box);
  return box;
};

/** A quick test that rules out most notices. False for a shape without positions, which the other tests handle. */
const areApart = (first: Geometry, second: Geometry) => {
  const [a, b] = [boxOf(first), boxOf(second)];
  return a[0] <= a[2] && b[0] <= b[2] && (a[0] > b[2] || b[0] > a[2] || a[1] > b[3] || b[1] > a[3]);
};

const sideOf = ([[x1, y1], [x2, y2]]: Edge, [x, y]: XY) => Math.sign((x2 - x1) * (y - y1) - (y2 - y1) * (x - x1));

const isBetween = (value: number, a: number, b: number) => Math.min(a, b) <= value && value <= Math.max(a, b);

const liesOn = (edge: Edge, point: XY) =>
  sideOf(edge, point) === 0 && ([0, 1] as const).every((axis) => isBetween(point[axis], edge[0][axis], edge[1][axis]));

const cross = (a: Edge, b: Edge) => sideOf(a, b[0]) * sideOf(a, b[1]) < 0 && sideOf(b, a[0]) * sideOf(b, a[1]) < 0;

/** Whether two edges meet. Their end points need no test, because each one is also the start of an edge. */
const touch = (a: Edge, b: Edge) => cross(a, b) || liesOn(a, b[0]) || liesOn(b, a[0]);

const anyPair = <T>(first: T[], second: T[], test: (a: T, b: T) => boolean) =>
  first.some((a) => second.some((b) => test(a, b)));

/** Whether the two have a point in common; touching counts. */
export const intersects = (geometry: Geometry, other: Exclude<Geometry, GeometryCollection>): boolean => {
  if (geometry.type === 'GeometryCollection') return geometry.geometries.some((member) => intersects(member, other));
  if (areApart(geometry, other)) return false;
  // Where no outlines meet, each path lies wholly inside the other shape or wholly outside.
  const holdsPathOf = (outer: Geometry, inner: Geometry) =>
    (outer.type === 'Polygon' || outer.type === 'MultiPolygon') &&
    pathsOf(inner).some(([start]) => start && booleanPointInPolygon(start, outer));
  return (
    anyPair(edgesOf(geometry), edgesOf(other), touch) || holdsPathOf(other, geometry) || holdsPathOf(geometry, other)
  );
};

/** The parts of the horizontal line at `y` that are inside the outline. */
const spansAt = (edges: Edge[], y: number): XY[] => {
  const cuts = edges
    .filter(([[, y1], [, y2]]) => y1 < y !== y2 < y)
    .map(([[x1, y1], [x2, y2]]) => x1 + ((y - y1) * (x2 - x1)) / (y2 - y1))
    .sort((a, b) => a - b);
  return cuts.flatMap((from, index): XY[] => (index % 2 === 0 ? [[from, cuts[index + 1] ?? from]] : []));
};

/** Degrees, far below a millimetre. Outlines that run along each other may overlap by this much through rounding. */
const ROUNDING = 1e-10;

/** Whether the two have an area in common; touching does not count. */
export const overlaps = (a: Area, b: Area): boolean => {
  if (areApart(a, b)) return false;
  const [first, second] = [edgesOf(a), edgesOf(b)];
  if (anyPair(first, second, cross)) return true;
  // No outlines cross, so one horizontal line between each pair of neighbouring corners is enough to compare.
  const levels = uniq([...first, ...second].map(([[, y]]) => y)).sort((low, high) => low - high);
  return levels.slice(1).some((upper, index) => {
    const y = (upper + (levels[index] ?? upper)) / 2;
    return anyPair(
      spansAt(first, y),
      spansAt(second, y),
      ([from1, to1], [from2, to2]) => Math.min(to1, to2) - Math.max(from1, from2) > ROUNDING,
    );
  });
};
