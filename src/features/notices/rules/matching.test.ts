import type { Geometry, Polygon } from 'geojson';
import { LocationFeatureType as Kind, type LocationFeature } from '@/features/map/types';
import { buildNotice } from '@/testing/buildNotice';
import { squareAround } from '@/testing/mapStyle';
import { Audience, type Notice, NoticeStatus, OperatingRequirement } from '../types';
import { intersects, overlaps } from './intersections';
import { type LotamCriteria, matchesLotamCriteria, resolveAutomaticOperatingRequirement } from './matching';

const square = (x: number, y = 0, half = 1) => squareAround([x, y], half);
const line = (...coordinates: number[][]): Geometry => ({ type: 'LineString', coordinates });
const entry = (geometry: unknown, type = Kind.NO_FLY): LocationFeature => ({
  name: '',
  type,
  geometry: geometry as Geometry,
});
const point = entry({ type: 'Point', coordinates: [9, 9] }, Kind.POINT_OF_INTEREST);
const broken = { type: 'Polygon', coordinates: [[null]] };
const ring: Polygon = {
  type: 'Polygon',
  coordinates: [...square(0, 0, 5).coordinates, ...square(0, 0, 3).coordinates],
};

test.each<[string, Polygon, boolean, boolean]>([
  ['apart', square(3), false, false],
  ['along an edge', square(2), true, false],
  ['at a corner', square(2, 2), true, false],
  ['crossing', square(1, 1), true, true],
  ['shifted along two edges', square(1), true, true],
  ['the same', square(0), true, true],
  ['inside', square(0, 0, 0.5), true, true],
  ['in its hole', ring, false, false],
])('two areas, %s', (_, other, meet, share) => {
  expect([intersects(other, square(0)), intersects(square(0), other)]).toEqual([meet, meet]);
  expect([overlaps(other, square(0)), overlaps(square(0), other)]).toEqual([share, share]);
});

const at = (time: string, day = 1) => `2026-12-0${day}T${time}:00Z`;
const NIGHT = { startTime: at('23:00'), endTime: at('01:00', 2) };

test.each<[string, Partial<Notice>, Partial<LotamCriteria>, boolean]>([
  ['begins at the end of the window', { startTime: at('12:00') }, {}, true],
  ['begins after it', { startTime: at('13:00') }, {}, false],
  ['begins during a flight across midnight UTC', { startTime: at('00:30', 2) }, NIGHT, true],
  ['begins later that day, the window open', { startTime: at('23:00') }, { endTime: undefined }, true],
  ['begins the next day, the window open', { startTime: at('00:30', 2) }, { endTime: undefined }, false],
  ['ends as the window begins', { endTime: at('10:00') }, {}, true],
  ['has ended', { endTime: at('09:59') }, {}, false],
  ['has no start', { startTime: null }, {}, false],
  ['is cancelled', { status: NoticeStatus.CANCELLED }, {}, false],
  ['is for everybody', { audience: Audience.GENERAL }, {}, false],
  ['lies elsewhere', { location: [entry(square(5))] }, {}, false],
  ['is crossed by the path', { location: [entry(square(5))] }, { searchGeometries: [line([0, 0], [9, 0])] }, true],
  ['is only a point, far away', { location: [point] }, {}, true],
  ['lies elsewhere, with a point to mark it', { location: [entry(square(5)), point] }, {}, false],
  ['lies elsewhere, with a line to here', { location: [entry(square(5)), entry(line([5, 0], [0, 0]))] }, {}, true],
  ['has a broken area', { location: [entry(broken)] }, {}, false],
])('a notice that %s', (_, notice, criteria, matches) => {
  const operation = {
    startTime: at('10:00'),
    endTime: at('12:00'),
    audience: Audience.FLIGHT_OPERATIONS,
    searchGeometries: [square(0)],
    ...criteria,
  };
  expect(matchesLotamCriteria(buildNotice({ startTime: at('08:00'), ...notice }), operation)).toBe(matches);
});

const farBanNearDanger = [entry(square(5)), entry(square(0), Kind.DANGER)];

test.each([
  ['only the areas that are met', farBanNearDanger, [square(0)], 'ACKNOWLEDGE'],
  ['all areas without one of the operation', farBanNearDanger, [], 'BLOCK'],
  ['the areas beside a broken one', [entry(broken), entry(square(0))], [square(0)], 'BLOCK'],
  ['a circle where it bans', [entry(square(0), Kind.CIRCLE_NO_FLY_AREA)], [square(0)], 'BLOCK'],
  ['a circle where it warns', [entry(square(0), Kind.CIRCLE_DANGER_AREA)], [square(0)], 'ACKNOWLEDGE'],
])('an automatic notice counts %s', (_, location, geometries, requirement) => {
  const notice = buildNotice({ operatingRequirement: OperatingRequirement.AUTOMATIC, location });
  expect(resolveAutomaticOperatingRequirement(notice, geometries)).toBe(requirement);
});
