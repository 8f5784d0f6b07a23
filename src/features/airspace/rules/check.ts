import { booleanPointInPolygon } from '@turf/boolean-point-in-polygon';
import { isEqual } from 'es-toolkit';
import type { Point } from 'geojson';
import { stringHashCode } from '@/core/ids';
import { getLocationGeometryCenter } from '@/features/map/rules/centres';
import { getPolygonGeometry, joinFlightAreas } from '@/features/map/rules/geometry';
import { isFlightAreaFeature } from '@/features/map/rules/locationFeatures';
import type { MapFeature } from '@/features/map/types';
import type { AirspaceCheckCommand, AirspaceJurisdiction, AirspaceState, CachedJurisdiction } from '../types';
import { DEFAULT_RULESET } from './rulesets';

// ---- the place

export type Checkpoint = MapFeature<Point>;

export const toCheckpoint = (coordinates: number[]): Checkpoint => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates },
  properties: {},
});

export const findPoint = (features: MapFeature[]) =>
  features.find((feature): feature is Checkpoint => feature?.geometry?.type === 'Point');

type CheckPlace = { checkpoint?: Checkpoint; location?: AirspaceCheckCommand['location'] };

/** The point that decides the jurisdiction, and the area to check: all flight areas together, if there are any. */
export const findCheckPlace = (features: MapFeature[]): CheckPlace => {
  const centre = getLocationGeometryCenter(features.find(isFlightAreaFeature)?.geometry);
  const checkpoint = centre ? toCheckpoint(centre) : findPoint(features);
  const area = centre
    ? joinFlightAreas(features)
    : getPolygonGeometry(features.find((feature) => feature?.geometry?.type === 'Polygon')?.geometry);
  const { type, coordinates } = area ?? checkpoint?.geometry ?? {};
  if (!coordinates?.length) return { checkpoint };
  return { checkpoint, location: { type, coordinates } as AirspaceCheckCommand['location'] };
};

export const locationOf = (features: MapFeature[] = []) => findCheckPlace(features).location;

/** Whether the stored features show the checked place. A single point also counts as shown by an area around it. */
export const showsPlace = (stored: MapFeature[], checked: MapFeature[]): boolean => {
  const location = locationOf(checked);
  return isEqual(location, locationOf(stored)) || isEqual(location, findCheckPlace(stored).checkpoint?.geometry);
};

/** A hash of everything that a verdict depends on. */
export const getCheckKey = (state: Pick<AirspaceState, 'queryFeatures' | 'airspaceCheckParameters'>): number => {
  const { jurisdiction, ruleset, maximumHeight, startTime, endTime } = state.airspaceCheckParameters ?? {};
  const location = locationOf(state.queryFeatures);
  return stringHashCode(JSON.stringify([location, jurisdiction, ruleset, maximumHeight, startTime, endTime]));
};

// ---- the jurisdiction

export const toCachedJurisdiction = (record: AirspaceJurisdiction): CachedJurisdiction => ({
  jurisdiction: record.identifier,
  boundary: record.boundary,
  hasAirspaceChecker: record.hasAirspaceChecker,
  airspaceCheckerUrl: record.airspaceCheckerUrl,
  rulesetIdentifiers: (record.rulesetList ?? []).flatMap((ruleset) => ruleset?.identifier ?? []),
  updatedAt: new Date().toISOString(),
});

/** Whether the checkpoint lies in this jurisdiction, which saves the look-up. False if the boundary is unreadable. */
export const coversCheckpoint = (entry?: CachedJurisdiction, checkpoint?: Checkpoint): boolean => {
  if (!entry?.rulesetIdentifiers || !entry.boundary || !checkpoint) return false;
  try {
    return booleanPointInPolygon(checkpoint.geometry.coordinates, entry.boundary);
  } catch {
    return false;
  }
};

type RulesetChoice = {
  /** The rulesets of the checkpoint's jurisdiction. */
  offered: string[];
  /** The rulesets of the jurisdiction that was current when the check began. */
  before: string[];
  /** Whether a look-up has just found a jurisdiction with its own checker. */
  foundOwnChecker: boolean;
  stored?: string;
};

export const chooseRuleset = ({ offered, before, foundOwnChecker, stored }: RulesetChoice): string | undefined => {
  const candidates = offered.length > 0 ? offered : before;
  const usual = offered.includes(DEFAULT_RULESET) ? DEFAULT_RULESET : before[0];
  const preferred = stored || (foundOwnChecker ? (offered[0] ?? DEFAULT_RULESET) : usual);
  return candidates.find((candidate) => candidate === preferred) ?? candidates[0];
};
